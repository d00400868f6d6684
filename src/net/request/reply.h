#pragma once
#include "core/waiting/busy.h"
#include "net/link/packet.h"
#include "platform/scene/callback.h"
#include "platform/scene/routine.h"

enum class TextEnum : int;
struct OpenRequest;

// How a request has ended.
struct Outcome {
    static constexpr int NO_ANSWER = -1, LINK_LOST = -2;

    bool IsSuccess = false;
    int Result = LINK_LOST;  // the server's, or one of the two above
    Packet Rest;             // the answer, read up to what follows its result

    explicit operator bool() const { return IsSuccess; }
    bool IsAnswered() const { return Result >= 0; }
};

// What becomes of one request. It has exactly one outcome, at the latest after LIMIT seconds of silence; one that costs
// something waits longer. Then its spinner ends, its text is shown, its handlers run in the order added, and a routine
// that awaits it goes on.
//   Ask(READ_MAIL, id).Spinner().Says({{2, TextEnum::Msg_Fail}}).OnSuccess(this, &Mail::Show);
//   Outcome outcome = co_await m_mail->ReqReadMail(id);
// Copies are the same reply; nobody has to keep one.
class Reply {
public:
    static constexpr double LIMIT = 15;
    using Texts = std::vector<std::pair<int, TextEnum>>;  // by result

    Reply() = default;  // of a request that was never sent: it has failed
    bool IsWaiting() const;

    // ---- While it waits
    Reply Spinner() const { return Holding(Busy::Spinner()); }
    // It pays, uses up or hands out something. Until its answer is there no touch gets through, so nobody pays twice.
    // At its limit the player is only told, since the server may have done it, and an answer still counts. If none
    // comes, the link ends: the next one fetches everything anew.
    Reply Costs() const;
    Reply Holding(Busy busy) const;
    Reply Limit(double seconds) const;
    // Which messages of its kind are somebody else's news, and not its answer. Asked with the result and the rest.
    Reply Ignoring(Callback<bool(int result, Packet& rest)> isNews) const;

    // ---- What the player is told. Silence is told unless the request is quiet; the lost link tells of itself.
    Reply Says(Texts texts) const;
    Reply Otherwise(TextEnum text) const;  // for every other refusal
    Reply Quiet() const;
    // For an answer that a listener makes use of even after the limit: it takes the word of the silence away.
    Reply CountsLate() const;

    // ---- Handlers: an owner, and an operation or a lambda. It may leave out the parameter.
    template <class Owner, class Function>
    Reply OnSuccess(Owner* owner, Function function) const {  // (Packet& rest)
        return OnSuccess(Handler<Packet&>(owner, function));
    }
    template <class Owner, class Function>
    Reply OnEach(Owner* owner, Function function) const {  // (Packet& rest): each message of a successful answer
        return OnEach(Handler<Packet&>(owner, function));
    }
    template <class Owner, class Function>
    Reply OnFailure(Owner* owner, Function function) const {  // (int result): refusal, silence or lost link
        return OnFailure(Handler<int>(owner, function));
    }
    template <class Owner, class Function>
    Reply Then(Owner* owner, Function function) const {  // (Outcome& outcome): whichever it is
        return Then(Handler<Outcome&>(owner, function));
    }
    Reply OnSuccess(Callback<void(Packet& rest)> handler) const;
    Reply OnEach(Callback<void(Packet& rest)> handler) const;
    Reply OnFailure(Callback<void(int result)> handler) const;
    Reply Then(Callback<void(Outcome&)> handler) const;

    Awaitable<Outcome> Awaited() const;  // what co_await does

    // ---- For a component that reads its answers by itself: see EventComponent::Expect
    void Settle(bool isSuccess, int result) const;
    void KeepWaiting() const;  // a part of the answer has come: the limit starts again

private:
    friend class AnswerDesk;
    explicit Reply(std::shared_ptr<OpenRequest> request) : m_request(std::move(request)) {}

    template <class Told, class Owner, class Function>
    static Callback<void(Told)> Handler(Owner* owner, Function function) {
        if constexpr (std::is_invocable_v<Function, Owner*, Told> || std::is_invocable_v<Function, Told>)
            return {owner, function};
        else
            return {owner, [call = Callback<void()>(owner, function)](Told) { call(); }};
    }
    void Add(std::function<void(Outcome&)> handler) const;

    std::shared_ptr<OpenRequest> m_request;
};
