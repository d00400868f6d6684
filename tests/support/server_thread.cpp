#include "support/server_thread.h"

#include <asio.hpp>
#include <future>

#include "platform/scene/log.h"

namespace {

class ServerRunner {
public:
    ServerRunner() : m_work(asio::make_work_guard(m_context)), m_thread([this] { RunAll(); }) {}
    ~ServerRunner() {
        m_context.stop();
        m_thread.join();
    }

    asio::io_context& Context() { return m_context; }
    bool IsHere() const { return std::this_thread::get_id() == m_thread.get_id(); }

private:
    void RunAll() {
        while (!m_context.stopped()) {
            try {
                m_context.run();
            } catch (const std::exception& error) {
                Log::Error("a local server's task failed: {}", error.what());
            }
        }
    }

    asio::io_context m_context;
    asio::executor_work_guard<asio::io_context::executor_type> m_work;
    std::thread m_thread;
};

ServerRunner& Runner() {
    static ServerRunner runner;
    return runner;
}

}  // namespace

asio::io_context& ServerThread::Context() {
    return Runner().Context();
}

void ServerThread::Run(const std::function<void()>& task) {
    if (Runner().IsHere()) return task();
    std::packaged_task<void()> packaged(task);
    std::future<void> done = packaged.get_future();
    asio::post(Context(), [&packaged] { packaged(); });
    done.get();
}

void ServerThread::After(double seconds, std::function<void()> task) {
    auto timer = std::make_shared<asio::steady_timer>(Context());
    timer->expires_after(std::chrono::microseconds(int64_t(seconds * 1e6)));
    timer->async_wait([timer, task = std::move(task)](std::error_code error) {
        if (!error) task();
    });
}
