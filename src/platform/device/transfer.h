#pragma once
#include "platform/scene/patience.h"

// Something sent or fetched over the network while the game runs on. Nothing calls back: whoever started it looks once
// a frame whether it is done. Letting go of it ends it. It may take as long as it likes while bytes move.
// Main thread only.
class Transfer {
public:
    static constexpr double STALL_LIMIT = 30;  // seconds without a byte, after which it has timed out

    virtual ~Transfer();
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    // Moves the data of all transfers. Every frame does it; only who waits without frames has to.
    static void PollAll();
    static size_t RunningCount();

    bool IsDone() const { return m_isDone; }
    // Empty while it runs and after a success. A text with "timed out" means that the time was over.
    const std::string& Error() const { return m_error; }
    // Whether such a text means that the server gave no answer in time.
    static bool IsTimeout(std::string_view error);
    void Cancel();

protected:
    Transfer();

    void Start(double timeout = 0);  // in seconds, for all of it; 0 for none
    void Fail(std::string error);
    // Called once at the end; `error` is empty after a success and may be filled in.
    virtual void Finish(std::string& error) {}

    // The network library's handle, void to keep its header out of here.
    void* m_handle;

private:
    void Stop();
    void End(std::string error);
    void FailIfStalled();

    std::array<char, 256> m_details{};
    std::string m_error;
    double m_deadline = std::numeric_limits<double>::infinity();
    Patience m_patience{STALL_LIMIT};
    int64_t m_bytesMoved = 0;
    bool m_isRunning = false;
    bool m_isDone = false;
};
