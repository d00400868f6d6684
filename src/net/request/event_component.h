#pragma once
#include "net/link/packet_listener.h"
#include "net/request/exchange.h"
#include "net/request/reply.h"
#include "platform/scene/routine.h"

// A request component: it builds one kind of request, hears the answers and reports the outcome. Its owner calls
// OnEvent to send, and keeps it in a Request:
//
//   Request<NetComponent_ItemBuy> m_buy = MakeRequest<NetComponent_ItemBuy>();
//   m_buy->SuccessCallback.Add(this, &Shop::ShowThanks);
//   m_buy->OnEvent();
//   ...
//   m_buy.reset();  // no answer reaches it any more
class EventComponent : public Entity {
public:
    // Starts the request. A disposed component sends nothing.
    void OnEvent();
    // Starts it, and gives whether it has succeeded. Like every wait it has a limit.
    Awaitable<bool> WaitComplete();
    void Dispose();

    bool Complete = false;  // false while a request is out

protected:
    // Builds and sends the request.
    virtual void OnComponent() {}
    virtual void OnDispose() { m_PacketListner.Dispose(); }

    // Sends a request, whose answer goes to its reply and to nobody else's.
    template <class... Fields>
    Reply Ask(const Exchange& exchange, const Fields&... fields) {
        return AskWith(exchange, exchange.Request(fields...));
    }
    Reply AskWith(const Exchange& exchange, const Packet& request);  // one that is built by hand
    // For an answer that no Exchange describes: the component sends and hears by itself, and settles the reply.
    Reply Expect();
    // In a listener, which hears every message of its type: whether this one has gone to a reply.
    static bool IsAnswer();

    PacketListener m_PacketListner;  // for what comes unasked
    bool m_hasFailed = false;

private:
    bool m_isDisposed = false;
};

// One way on.
class EventComponent_OneWay : public EventComponent {
public:
    Event<void()> NextCallback;
    Event<void(int result)> NextCallbackResult;

protected:
    void Next();
    void Next(int result);
    void OnDispose() override;
};

// Success or failure, each with what the answer tells. The plain callbacks hear every outcome of their kind, after
// those that take a result.
class EventComponent_SuccessOrFailure : public EventComponent {
public:
    Event<void()> SuccessCallback, FailureCallback;
    Event<void(int result)> SuccessCallbackResult, FailureCallbackResult;
    Event<void(int type, int result)> SuccessCallbackTypeResult, FailureCallbackTypeResult;
    Event<void(const std::string&result)> SuccessCallbackStringResult, FailureCallbackStringResult;
    Event<void(int type, const std::string&result)> SuccessCallbackTypeStringResult, FailureCallbackTypeStringResult;

protected:
    // Makes the reply's outcome this component's: Success, or Failure with the result. After the handlers so far.
    Reply Report(Reply reply);

    virtual void Success();
    void Success(int result);
    void Success(int type, int result);
    void Success(const std::string& result);
    void Success(int type, const std::string& result);
    virtual void Failure();
    void Failure(int result);
    void Failure(int type, int result);
    void Failure(const std::string& result);
    void Failure(int type, const std::string& result);
    void OnDispose() override;
};

// Hands its answers on as they are.
class EventComponent_Result : public EventComponent {
public:
    Event<void(uint8_t type, Packet& packet)> ResultCallback;

protected:
    void Result(uint8_t type, Packet& packet);
    void OnDispose() override;
};

// Holds a request component. When the last holder lets go, it is disposed at once; its memory goes at the end of the
// frame, because it is often the component's own callback that lets go.
template <class T>
using Request = std::shared_ptr<T>;

struct RequestEnd {
    void operator()(EventComponent* component) const;
};

template <class T, class... Args>
Request<T> MakeRequest(Args&&... args) {
    return Request<T>(new T(std::forward<Args>(args)...), RequestEnd());
}
