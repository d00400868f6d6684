#pragma once

struct LinkSocket;

// One attempt to connect. It runs on a thread of its own, since finding and reaching a server can take long, and
// touches nothing but its own socket; whoever started it picks the outcome up, or forgets it.
class NetworkConnet {
public:
    NetworkConnet(const std::string& ip, int port);

    bool IsDone() const { return m_job->isDone; }
    std::unique_ptr<LinkSocket> TakeSocket();  // none when the attempt failed

private:
    struct Job {
        std::string host, port;
        std::unique_ptr<LinkSocket> socket;
        std::string failure;
        std::atomic<bool> isDone = false;
    };
    static void Connect(Job& job);

    std::shared_ptr<Job> m_job;
};
