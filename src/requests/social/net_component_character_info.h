#pragma once
#include "net/request/event_component.h"

enum class GENDER : int;
struct CharacterInfomation;

// Players' cards, and the changes to one's own.
class NetComponent_CharacterInfo : public EventComponent {
public:
    using Card = std::shared_ptr<CharacterInfomation>;

    // Brings the card; for a player that the server doesn't know an empty one, with UID 0. Whoever needs no more than
    // whether it has come keeps the reply.
    Reply ReqInfomation(uint32_t uid, Callback<void(Card)> receive);
    Reply ChangeIntroduce(const std::string& text);
    Reply SendChangeProfileItem(uint32_t skin, uint32_t pose, uint32_t bg);    // 0 for the one that everybody has
    Reply ReqGender(const std::string& name, Callback<void(GENDER)> receive);  // NONE for an unknown player
};
