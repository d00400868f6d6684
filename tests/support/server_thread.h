#pragma once

namespace asio {
class io_context;
}

// The one thread on which every local server of this process runs. What only it touches needs no locks: a world shared
// by several servers is read and changed in their handlers, and by tests through Run.
namespace ServerThread {

// Runs the task there and waits for its end; what it throws arrives here. A handler may call it too.
void Run(const std::function<void()>& task);
void After(double seconds, std::function<void()> task);
asio::io_context& Context();

}  // namespace ServerThread
