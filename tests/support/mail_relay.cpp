/*
 * Plays the server's side of one SMTP talk on its own thread and records what it reads. The text
 * is shared without a lock, so Heard joins the thread before it reads. It therefore waits for the
 * talk to end, and can be called only once.
 */
#include "support/mail_relay.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <thread>

struct MailRelay::Core {
    asio::io_context context;
    // Port 0 lets the system choose a free one, which Port then tells.
    asio::ip::tcp::acceptor acceptor{context, {asio::ip::make_address("127.0.0.1"), 0}};
    std::string heard;
    std::thread thread;

    void Serve();
};

void MailRelay::Core::Serve() {
    std::error_code error;
    asio::ip::tcp::socket socket(context);
    if (acceptor.accept(socket, error)) return;
    std::string input;
    auto say = [&](std::string_view line) { asio::write(socket, asio::buffer(std::string(line) + "\r\n"), error); };
    say("220 ready");
    for (bool isData = false, isLogin = false; !error;) {
        size_t length = asio::read_until(socket, asio::dynamic_buffer(input), isData ? "\r\n.\r\n" : "\r\n", error);
        if (error) return;
        std::string line = input.substr(0, length);
        input.erase(0, length);
        heard += line;
        // The exchange yields what the line before announced and stores what this one announces.
        // After DATA the next read runs to the lone dot, is answered, and ends the talk.
        bool isEnd = std::exchange(isData, line.starts_with("DATA"));
        bool isSecret = std::exchange(isLogin, line.starts_with("AUTH"));
        say(line.starts_with("EHLO") ? "250 AUTH PLAIN"
            : isLogin                ? "334 "
            : isSecret               ? "235 welcome"
            : isData                 ? "354 go on"
                                     : "250 good");
        if (isEnd) return;
    }
}

MailRelay::MailRelay() : m_core(std::make_unique<Core>()) {
    m_core->thread = std::thread([core = m_core.get()] { core->Serve(); });
}

MailRelay::~MailRelay() {
    // An accept that nobody has met doesn't notice that its socket is closed.
    std::error_code ignored;
    asio::ip::tcp::socket(m_core->context).connect(m_core->acceptor.local_endpoint(), ignored);
    // Heard may have joined it already.
    if (m_core->thread.joinable()) m_core->thread.join();
}

uint16_t MailRelay::Port() const {
    return m_core->acceptor.local_endpoint().port();
}

std::string MailRelay::Heard() {
    m_core->thread.join();
    return m_core->heard;
}
