#include "net/request/answer_desk.h"

#include "net/request/open_request.h"
#include "requests/feedback.h"

// So long after its limit a request keeps its place, for an answer that is only late.
static constexpr double PLACE_KEPT = 30;

AnswerDesk::~AnswerDesk() {
    for (const Entry& request : m_line) request->Withdraw();
}

Reply AnswerDesk::Enter(Ref<Entity> sender, std::optional<Exchange> exchange, bool isSent) {
    auto request = std::make_shared<OpenRequest>();
    request->sender = sender;
    request->exchange = exchange;
    request->isCutOff = !isSent;
    m_line.push_back(request);
    return Reply(request);
}

// A room drops what crosses the player's leaving. The place of such a request would take the next room's answer.
static bool MayStayUnanswered(const OpenRequest& request) {
    PacketType asked = request.exchange ? request.exchange->request : PacketType::NONE;
    return asked == PacketType::CS_REQ_READY || asked == PacketType::CS_REQ_ALTERROOM;
}

void AnswerDesk::Withdraw(Ref<Entity> sender) {
    std::erase_if(m_line, [&](const Entry& request) {
        if (request->sender != sender) return false;
        request->Withdraw();
        return MayStayUnanswered(*request);
    });
}

bool AnswerDesk::IsWaiting(Ref<Entity> sender) const {
    return std::ranges::any_of(m_line,
                               [&](const Entry& request) { return request->sender == sender && !request->outcome; });
}

// The message as an answer to the request; none when it isn't one.
static std::optional<Outcome> ReadAsAnswer(const OpenRequest& request, const Packet& message) {
    if (request.isCutOff || !request.exchange || request.exchange->answer != message.Type()) return std::nullopt;
    const Exchange& exchange = *request.exchange;
    Outcome answer{true, 1, message.GetPacket()};
    if (exchange.kind != Exchange::NO_KIND && answer.Rest.ReadAsByte() != exchange.kind) return std::nullopt;
    if (exchange.results != Exchange::Results::None) answer.Result = answer.Rest.ReadAsByte();
    answer.IsSuccess = exchange.results == Exchange::Results::TwoIsFailure ? answer.Result != 2 : answer.Result == 1;
    return answer;
}

bool AnswerDesk::Deliver(const Packet& message) {
    for (Entry request : m_line) {
        std::optional<Outcome> answer = ReadAsAnswer(*request, message);
        if (!answer) continue;
        if (Packet rest = answer->Rest; request->isNews(answer->Result, rest)) continue;
        bool isAwaited = !request->outcome;
        if (!isAwaited)
            for (const Entry& other : m_line) other->mayBeAnswered |= ReadAsAnswer(*other, message).has_value();
        Hand(request, std::move(*answer));
        return isAwaited;
    }
    return false;
}

void AnswerDesk::Hand(const Entry& request, Outcome answer) {
    Packet peeked = answer.Rest;
    bool isLast = !answer || !request->exchange->isLast || request->exchange->isLast(peeked);
    request->patience.Renew();
    if (answer && !request->outcome) {
        // An error in a reader leaves the request in line, where its limit ends it.
        for (const auto& read : std::vector(request->readers)) {
            Packet rest = answer.Rest;
            read(rest);
        }
    }
    if (!isLast) return;
    std::erase(m_line, request);
    request->Finish(std::move(answer));
}

void AnswerDesk::CutOff() {
    for (const Entry& request : m_line) request->isCutOff = true;
}

bool AnswerDesk::Update() {
    bool isLinkAlive = true;
    for (const Entry& request : std::vector(m_line)) {
        if (request->isCutOff || (request->outcome && !request->exchange)) {
            std::erase(m_line, request);
            request->Finish({false, Outcome::LINK_LOST});
        } else if (request->patience.IsOver()) {
            isLinkAlive &= Expire(request);
        }
    }
    return isLinkAlive;
}

bool AnswerDesk::Expire(const Entry& request) {
    if (request->costs && !request->outcome) {
        request->patience = Patience(PLACE_KEPT);
        if (std::exchange(request->isLate, true)) return false;
        Feedback::NoAnswer();
        return true;
    }
    // If the server has dropped one request, its successor's answer was taken for the late one. Should the successor
    // keep its place too, every later request would lose its answer in turn.
    if (request->outcome || request->mayBeAnswered) std::erase(m_line, request);
    request->patience = Patience(PLACE_KEPT);
    request->Finish({false, Outcome::NO_ANSWER});
    return true;
}
