// A service record as a screen has read it
#pragma once
#include "platform/database/database.h"

inline Row recordAsRead(qint64 NO_ID) {
  return connection->row("select * from SERVICE_MASTER where NO_ID = :NO", {{"NO", NO_ID}});
}
