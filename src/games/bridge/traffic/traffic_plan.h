#pragma once
#include "platform/scene/enums.h"

class SubtractiveRandom;

#define TRANSPORTTYPE_LIST(X) X(None, 0) X(Car, 1) X(Subway, 2) X(Boat, 3) X(Helicopter, 4)
ENUM(TransportType, TRANSPORTTYPE_LIST)

#define RUDEVABRIDGE_QUESTIONTYPE_LIST(X) X(None, 0) X(Object, 1) X(Color, 2)
ENUM(RudevaBridge_QuestionType, RUDEVABRIDGE_QUESTIONTYPE_LIST)

// What the players count: all vehicles of a colour, or only those of one kind.
struct QuestionInfo {
    TransportType type = TransportType::None;  // none: of every kind
    int color = 0;                             // from 1
    std::string objSpriteName;                 // the asked vehicle, as it looks
};

// What the server says of a round.
struct TrafficOrder {
    RudevaBridge_QuestionType questionType = RudevaBridge_QuestionType::None;
    int objTypeCount = 0;  // kinds that take part
    int showCount = 0;     // vehicles
    int answerCount = 0;   // of these, the ones that are asked for
    float time = 60;       // seconds in which they set out
    float speed = 1;
};

// What the stage says of its traffic. A way's length is that of its closed path, in units as long as they are wide on
// the reference screen; the others are seconds at speed 1.
struct TrafficRules {
    struct Way {
        float length = 0, speed = 1;
    };
    struct Kind {
        TransportType type = TransportType::None;
        uint32_t ratio = 100;  // of the vehicles, in percent
        float speed = 1;
        float gap = 0;     // behind a vehicle
        float length = 0;  // of a vehicle, or of each car of a train
        std::vector<Way> ways;
    };
    int colorCount = 7;
    std::vector<Kind> kinds;  // the highest ratio first

    const Kind* Find(TransportType type) const;
};

// A vehicle or a whole train that sets out.
struct Launch {
    int color = 0;
    int cars = 1;
    int way = 0;         // among its kind's
    float showTime = 0;  // seconds after the first may set out
};

struct TrafficPlan {
    struct Convoy {
        TransportType type = TransportType::None;
        std::vector<Launch> launches;
    };
    QuestionInfo question;
    std::vector<Convoy> convoys;  // one for each kind
    int vehicles = 0;             // cars of trains count one by one
};

// Plans a round's traffic so that exactly the answer's vehicles are what the question asks for. All players of a room
// give it a generator with the same seed and get the same plan: the order of its draws is part of the game.
TrafficPlan PlanTraffic(TrafficOrder order, const TrafficRules& rules, SubtractiveRandom& random);
