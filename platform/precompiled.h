// What nearly every file uses; saves two thirds of the building time.
#include <QApplication>
#include <QBoxLayout>
#include <QDate>
#include <QDialog>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTableView>
#include <QTimer>
#include <functional>

#include "database/row_set.h"
