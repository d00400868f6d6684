/*
 * Two lookups that ask the server when the component runs and keep the outcome in public fields,
 * to be read once it has reported. ReqUID has to be called first, since the name is sent from
 * OnComponent.
 */
#include "requests/net_component_player_lookup.h"

#include "avatar/model/player_info.h"
#include "requests/social/social_wire.h"

static constexpr Exchange FIND_UID{PacketType::CS_REQ_CHARACTERINFORMATION, PacketType::SC_ANS_CHARACTERINFORMATION, 3};
static constexpr Exchange OWN_FAM{PacketType::CS_REQ_GUILD2, PacketType::SC_ANS_GUILD2, 3,
                                  Exchange::Results::TwoIsFailure};

void NetComponent_ReqUID::OnComponent() {
    Report(Ask(FIND_UID, SocialWire::Name(m_Name)).Limit(SocialWire::PATIENCE).Then(this, [this](Outcome& outcome) {
        IsAnswered = outcome.IsAnswered();
        // A refusal and a missing answer both give 0; IsAnswered tells them apart.
        UID = outcome ? outcome.Rest.ReadAsUInt32() : 0;
    }));
}

void NetComponent_ReqUserFamInfo::OnComponent() {
    Report(Ask(OWN_FAM).Then(this, &NetComponent_ReqUserFamInfo::RecvFamInfo));
}

void NetComponent_ReqUserFamInfo::RecvFamInfo(Outcome& outcome) {
    Result = outcome.Result;
    // A refusal leaves the player's record as it was; only Result changes.
    if (outcome) PlayerInfo::Inst()->ReadFam(outcome.Rest);
}
