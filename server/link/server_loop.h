#pragma once

// One end of a TCP connection. It never waits: the loop fills its input and sends what is due.
class Connection {
public:
    explicit Connection(int handle) : m_handle(handle) {}
    ~Connection();
    Connection(const Connection&) = delete;

    // Both keep their order, whatever the delays.
    void Send(std::string bytes, double delay = 0);
    void CloseAfterSending(double delay = 0);
    void End();  // at once
    bool IsOpen() const { return m_handle >= 0; }
    // Bytes that are due have not left this end yet.
    bool IsSending() const;
    bool HasNothingToSend() const { return m_outgoing.empty(); }

    std::string input;  // whoever uses bytes takes them out
    std::function<void()> onInput, onEnd;

private:
    friend class ServerLoop;
    struct Outgoing {
        std::string bytes;
        double due = 0;
        bool isLast = false;
        size_t sent = 0;
    };
    void Read();
    bool Write();
    bool HasDueBytes() const;

    int m_handle;
    std::deque<Outgoing> m_outgoing;
};

// Takes connections at an address of this computer, as long as it lives. Throws for any but a loopback address.
class Door {
public:
    using Greeter = std::function<void(std::shared_ptr<Connection>, uint16_t ownPort)>;
    // Port 0 takes a free one.
    Door(const std::string& address, uint16_t port, Greeter greet);
    ~Door();
    Door(const Door&) = delete;

    uint16_t Port() const { return m_port; }

private:
    friend class ServerLoop;
    void Accept();

    int m_handle;
    uint16_t m_port;
    Greeter m_greet;
};

// Runs all servers of this process on the caller's thread and by the platform's clock (Time), so nothing here needs a
// lock, and a test that owns that clock owns the servers' too.
class ServerLoop {
public:
    // Runs the tasks that are due, takes in what has arrived, and sends. False when nothing happened. Between the work
    // and the sending comes `commit`, so that no client is told of something that a kill could still undo.
    static bool Turn(double patience = 0, const std::function<void()>& commit = {});
    // The task is dropped when its owner is gone by then.
    static void After(double seconds, std::weak_ptr<void> owner, std::function<void()> task);

    static bool HasServers();
    // For a forked process: the servers go on in the parent alone.
    static void Abandon();
};
