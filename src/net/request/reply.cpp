/*
 * Keeps the state of a request and ends it once. The Reply methods write settings and handlers
 * into the shared OpenRequest while it waits; Finish stores the outcome, releases what was held,
 * tells the player and runs the handlers. What is set after the end has no effect, but outcome
 * handlers added then run at once.
 */
#include "net/request/reply.h"

#include "net/request/open_request.h"
#include "requests/feedback.h"

void OpenRequest::Finish(Outcome ending) {
    if (outcome) {
        // Takes back only what was said: a quiet request never told the player of the silence.
        bool isSilenceTold = outcome->Result == Outcome::NO_ANSWER && !isQuiet;
        if (countsLate && isSilenceTold && ending) Feedback::LateSuccess();
        return;
    }
    outcome = std::move(ending);
    held.clear();
    if (isLate && *outcome) Feedback::LateSuccess();
    TellPlayer();
    std::exception_ptr fault;
    // The handlers are moved out first. One that is added during the loop finds the outcome set
    // and runs at once, without changing the list being walked.
    for (const auto& handler : std::exchange(handlers, {})) {
        Outcome copy = *outcome;  // each reads from the same place
        try {
            handler(copy);
        } catch (...) {
            // Only the first fault changes the outcome and tells the player; the last one is
            // thrown at the end. After a success whose first handler throws, the later handlers
            // get NO_ANSWER, so OnFailure runs and OnSuccess doesn't.
            if (std::exchange(fault, std::current_exception())) continue;
            // An answer that can't be used is none. Whoever waits for the end still hears it.
            outcome = Outcome{false, Outcome::NO_ANSWER};
            TellPlayer();
        }
    }
    if (fault) std::rethrow_exception(fault);
}

// The empty outcome ends the waiting without running a handler, and a later Finish finds it and
// returns.
void OpenRequest::Withdraw() {
    if (!outcome) outcome.emplace();
    held.clear();
}

void OpenRequest::TellPlayer() const {
    if (outcome->Result == Outcome::NO_ANSWER && !isQuiet) Feedback::NoAnswer();
    if (!outcome->IsAnswered()) return;
    // With texts for 2 only, a refusal with 3 gets otherRefusal, if there is one.
    auto text = std::ranges::find(texts, outcome->Result, &Reply::Texts::value_type::first);
    if (text != texts.end())
        Feedback::Message(text->second);
    else if (otherRefusal && !outcome->IsSuccess)
        Feedback::Message(*otherRefusal);
}

bool Reply::IsWaiting() const {
    return m_request && !m_request->outcome;
}

Reply Reply::Holding(Busy busy) const {
    if (IsWaiting()) m_request->held.push_back(std::move(busy));
    return *this;
}

Reply Reply::Costs() const {
    if (!IsWaiting()) return *this;
    m_request->costs = true;
    return Holding(Busy::SpinnerAndNoTouch());
}

Reply Reply::Limit(double seconds) const {
    if (IsWaiting()) m_request->patience = Patience(seconds);
    return *this;
}

Reply Reply::Ignoring(Callback<bool(int, Packet&)> isNews) const {
    if (IsWaiting()) m_request->isNews = std::move(isNews);
    return *this;
}

Reply Reply::Says(Texts texts) const {
    if (IsWaiting()) m_request->texts = std::move(texts);
    return *this;
}

Reply Reply::Otherwise(TextEnum text) const {
    if (IsWaiting()) m_request->otherRefusal = text;
    return *this;
}

Reply Reply::Quiet() const {
    if (IsWaiting()) m_request->isQuiet = true;
    return *this;
}

Reply Reply::CountsLate() const {
    if (IsWaiting()) m_request->countsLate = true;
    return *this;
}

// Call it only when the request isn't waiting: outcome is read unchecked. No request at all counts
// as LINK_LOST.
static Outcome OutcomeOf(const std::shared_ptr<OpenRequest>& request) {
    return request ? *request->outcome : Outcome();
}

// Who comes after the outcome hears it at once.
void Reply::Add(std::function<void(Outcome&)> handler) const {
    if (IsWaiting()) return m_request->handlers.push_back(std::move(handler));
    Outcome outcome = OutcomeOf(m_request);
    handler(outcome);
}

Reply Reply::OnSuccess(Callback<void(Packet&)> handler) const {
    Add([handler](Outcome& outcome) {
        if (outcome) handler(outcome.Rest);
    });
    return *this;
}

// Unlike the outcome handlers, a reader that comes after the end is dropped.
Reply Reply::OnEach(Callback<void(Packet&)> handler) const {
    if (IsWaiting()) m_request->readers.push_back(std::move(handler));
    return *this;
}

Reply Reply::OnFailure(Callback<void(int)> handler) const {
    Add([handler](Outcome& outcome) {
        if (!outcome) handler(outcome.Result);
    });
    return *this;
}

Reply Reply::Then(Callback<void(Outcome&)> handler) const {
    Add(std::move(handler));
    return *this;
}

Awaitable<Outcome> Reply::Awaited() const {
    return {[reply = *this] { return !reply.IsWaiting(); }, [request = m_request] { return OutcomeOf(request); }};
}

void Reply::Settle(bool isSuccess, int result) const {
    // A handler may put another reply in the place of this one.
    if (std::shared_ptr<OpenRequest> request = m_request) request->Finish({isSuccess, result});
}

void Reply::KeepWaiting() const {
    if (IsWaiting()) m_request->patience.Renew();
}
