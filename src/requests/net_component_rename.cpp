/*
 * Sends a replacement name for a player or a fam through one shared exchange, with the name in a
 * field of 60. Success and refusal go to separate callbacks; without an answer, neither is called
 * from here.
 */
#include "requests/net_component_rename.h"

static constexpr Exchange RENAME_PLAYER{PacketType::CS_REQ_PENALTYNICKNAME, PacketType::SC_ANS_PENALTYNICKNAME};
static constexpr Exchange RENAME_FAM{PacketType::CS_REQ_GUILD, PacketType::SC_ANS_GUILD, 26};

void NetComponent_PenaltyName::Rename(const Exchange& exchange, const std::string& name) {
    Ask(exchange, FixedText{name, 60}).Then(this, [this](Outcome& outcome) {
        if (outcome)
            Success();
        else if (outcome.IsAnswered())
            FailureCallbackResult(outcome.Result);
    });
}

void NetComponent_PenaltyNickname::ReqPenaltyNickname(const std::string& nickName) {
    Rename(RENAME_PLAYER, nickName);
}

void NetComponent_PenaltyFamname::ReqPenaltyFamname(const std::string& famName) {
    Rename(RENAME_FAM, famName);
}
