#pragma once

// A mail server on this computer that agrees to everything and keeps what it is told, for one mail.
class MailRelay {
public:
    MailRelay();
    ~MailRelay();
    MailRelay(const MailRelay&) = delete;

    uint16_t Port() const;
    std::string Heard();  // once the mail has been sent

private:
    struct Core;
    std::unique_ptr<Core> m_core;
};
