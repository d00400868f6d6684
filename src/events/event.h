#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/running_as.h"

// A subscriber's operation without its argument types, so that lists of all events share one implementation.
struct EventHandler {
    using Operation = std::array<std::byte, 2 * sizeof(void*)>;  // a member pointer's or a function pointer's bytes

    void* object = nullptr;  // as the class that declares the operation sees it; none for a plain function
    Ref<Entity> owner;       // whose goodbye silences the handler
    Operation operation{};
    void (*call)() = nullptr;  // knows the operation's type and calls it

    bool IsSilenced() const {
        const Entity* living = owner.Get();
        return living ? living->HasLeft() : owner.TargetId() != 0;
    }
    bool HasOperation(const EventHandler& other) const { return call == other.call && operation == other.operation; }
    bool operator==(const EventHandler& other) const {
        return HasOperation(other) && object == other.object && owner.TargetId() == other.owner.TargetId();
    }
};

// Whoever raises holds on to the list as it stands; adding and removing put a changed copy in its place.
class EventHandlers {
public:
    constexpr EventHandlers() = default;
    EventHandlers(const EventHandlers&) = delete;
    EventHandlers& operator=(const EventHandlers&) = delete;
    ~EventHandlers() { Clear(); }

    int Count() const;  // without those whose owners are gone
    bool IsEmpty() const { return Count() == 0; }
    void Clear() { Replace(nullptr); }

protected:
    struct List {
        int holders = 1;
        std::vector<EventHandler> handlers;
    };
    class Hold {
    public:
        explicit Hold(List* list) : m_list(list) { ++m_list->holders; }
        Hold(const Hold&) = delete;
        ~Hold() { Release(m_list); }

    private:
        List* m_list;
    };

    void AddHandler(const EventHandler& handler);
    void RemoveHandler(const EventHandler& handler);  // the last one that equals it
    void RemoveOperation(const EventHandler& handler);

    List* m_list = nullptr;  // never empty

private:
    static void Release(List* list) {
        if (--list->holders == 0) delete list;
    }
    void Replace(List* list);
};

template <class Signature>
class Event;

// Handlers that are called together, in the order added:
//   Event<void(int result)> Failed;
//   Failed.Add(this, &Shop::ShowFailure);
//   Failed(3);
// A handler is an operation of an object, or a plain function that ends with its owner. One whose owner has said
// goodbye is skipped, so OnDestroy needn't remove what was added. Removing takes what adding took. A raise works on the
// list as it stood when it began, and an error in a handler leaves it at once. Main thread only.
template <class... Args>
class Event<void(Args...)> : public EventHandlers {
public:
    template <class Owner, class Class, class Result, class... Taken>
    void Add(Owner* owner, Result (Class::*operation)(Taken...)) {
        AddHandler(Bind(owner, operation));
    }
    template <class Owner, class Class, class Result, class... Taken>
    void Remove(Owner* owner, Result (Class::*operation)(Taken...)) {
        RemoveHandler(Bind(owner, operation));
    }
    template <class Owner>
    void Add(Owner* owner, void (*function)(Args...)) {
        AddHandler(Bind(owner, function));
    }
    template <class Owner>
    void Remove(Owner* owner, void (*function)(Args...)) {
        RemoveHandler(Bind(owner, function));
    }
    template <class Owner, class Operation>
    void Add(Ref<Owner> owner, Operation operation) {
        Add(&*owner, operation);
    }
    template <class Owner, class Operation>
    void Remove(Ref<Owner> owner, Operation operation) {
        if (owner) Remove(owner.Get(), operation);
    }
    // Removes the operation of every object.
    template <class Class, class Result, class... Taken>
    void RemoveAll(Result (Class::*operation)(Taken...)) {
        RemoveOperation(Bind(static_cast<Class*>(nullptr), operation));
    }

    void operator()(Args... args) const {
        if (!m_list) return;
        const List& list = *m_list;
        Hold hold(m_list);
        for (const EventHandler& handler : list.handlers) {
            if (handler.IsSilenced()) continue;
            RunningAs as(handler.owner);
            reinterpret_cast<Call>(handler.call)(handler, args...);
        }
    }

private:
    using Call = void (*)(const EventHandler&, Args...);

    template <class Class, class Result, class... Taken>
    static void CallOperation(const EventHandler& handler, Args... args) {
        Result (Class::*operation)(Taken...);
        std::memcpy(&operation, &handler.operation, sizeof operation);
        (static_cast<Class*>(handler.object)->*operation)(std::forward<Args>(args)...);
    }
    static void CallFunction(const EventHandler& handler, Args... args) {
        void (*function)(Args...);
        std::memcpy(&function, &handler.operation, sizeof function);
        function(std::forward<Args>(args)...);
    }

    template <class Owner, class Class, class Result, class... Taken>
    static EventHandler Bind(Owner* owner, Result (Class::*operation)(Taken...)) {
        static_assert(sizeof operation <= sizeof(EventHandler::Operation));
        Call call = &CallOperation<Class, Result, Taken...>;
        EventHandler handler = Own(owner);
        handler.object = static_cast<Class*>(owner);
        std::memcpy(&handler.operation, &operation, sizeof operation);
        handler.call = reinterpret_cast<void (*)()>(call);
        return handler;
    }
    template <class Owner>
    static EventHandler Bind(Owner* owner, void (*function)(Args...)) {
        Call call = &CallFunction;
        EventHandler handler = Own(owner);
        handler.object = owner;
        std::memcpy(&handler.operation, &function, sizeof function);
        handler.call = reinterpret_cast<void (*)()>(call);
        return handler;
    }
    template <class Owner>
    static EventHandler Own(Owner* owner) {
        static_assert(std::is_base_of_v<Entity, Owner>, "a plain class that hears events derives from Lifetime");
        EventHandler handler;
        handler.owner = owner;
        return handler;
    }
};
