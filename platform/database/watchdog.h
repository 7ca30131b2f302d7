// Breaks off a wait that lasts too long, from a thread of its own.
#pragma once
#include <chrono>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

class Watchdog {
public:
  Watchdog(std::chrono::seconds patience, std::function<void()> breakOff)
      : patience(patience),
        breakOff(std::move(breakOff)),
        thread([this](std::stop_token end) { run(end); }) {}

  void watch() {
    const std::lock_guard lock(mutex);
    deadline = std::chrono::steady_clock::now() + patience;
  }
  bool rest() {  // true when it has broken the wait off
    const std::lock_guard lock(mutex);
    deadline.reset();
    return std::exchange(broke, false);
  }

private:
  const std::chrono::seconds patience;
  const std::function<void()> breakOff;
  std::mutex mutex;
  std::optional<std::chrono::steady_clock::time_point> deadline;
  bool broke = false;
  std::jthread thread;  // the last: it starts at once

  void run(std::stop_token end) {
    std::condition_variable_any nap;
    std::unique_lock lock(mutex);
    while (!nap.wait_for(lock, end, std::chrono::milliseconds(500), [&] { return end.stop_requested(); })) {
      if (!deadline || std::chrono::steady_clock::now() < *deadline) continue;
      deadline.reset();
      broke = true;
      breakOff();
    }
  }
};
