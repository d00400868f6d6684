/*
 * Reads players' cards and genders and changes the player's own introduction and decorations. All
 * four requests use one pair of packets and differ by kind, and each has the time limit
 * SocialWire::PATIENCE. The two that read pass their result to a callback, while the two changes
 * report only through the Reply and a message on failure.
 */
#include "requests/social/net_component_character_info.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "requests/social/social_wire.h"
#include "social/profile/character_infomation.h"

static constexpr Exchange CardExchange(int kind, Exchange::Results results = Exchange::Results::OneIsSuccess) {
    return {PacketType::CS_REQ_CHARACTERINFORMATION, PacketType::SC_ANS_CHARACTERINFORMATION, kind, results};
}
// Reading a card is the one kind whose results are judged by TwoIsFailure; the others keep the
// default, OneIsSuccess.
static constexpr Exchange READ_CARD = CardExchange(1, Exchange::Results::TwoIsFailure),
                          CHANGE_INTRODUCTION = CardExchange(2), READ_GENDER = CardExchange(4),
                          CHANGE_DECORATIONS = CardExchange(5);

Reply NetComponent_CharacterInfo::ReqInfomation(uint32_t uid, Callback<void(Card)> receive) {
    return Ask(READ_CARD, uid).Limit(SocialWire::PATIENCE).Then(this, [uid, receive](Outcome& outcome) {
        // Without an answer, receive isn't called at all. An empty card therefore means that the
        // server did answer, but with a refusal.
        if (!outcome.IsAnswered()) return;
        receive(std::make_shared<CharacterInfomation>(outcome ? CharacterInfomation::Read(outcome.Rest, uid)
                                                              : CharacterInfomation()));
    });
}

Reply NetComponent_CharacterInfo::ChangeIntroduce(const std::string& text) {
    constexpr int INTRODUCTION_BYTES = 200;
    return Ask(CHANGE_INTRODUCTION, FixedText{text, INTRODUCTION_BYTES})
        .Limit(SocialWire::PATIENCE)
        .Otherwise(TextEnum::Popup_Change_Introduce_Fail);
}

Reply NetComponent_CharacterInfo::SendChangeProfileItem(uint32_t skin, uint32_t pose, uint32_t bg) {
    return Ask(CHANGE_DECORATIONS, skin, pose, bg)
        .Limit(SocialWire::PATIENCE)
        .Spinner()
        .OnFailure(this, [](int result) {
            // A negative result is passed over, and the message is also left out if there is no
            // UIManager when the answer comes.
            Ref<UIManager> screens = UIManager::Inst();
            if (result >= 0 && screens) screens->Popup_OK("Error - Recv Change Profile Item Fail");
        });
}

Reply NetComponent_CharacterInfo::ReqGender(const std::string& name, Callback<void(GENDER)> receive) {
    return Ask(READ_GENDER, SocialWire::Name(name)).Limit(SocialWire::PATIENCE).Then(this, [receive](Outcome& outcome) {
        // The gender byte is read only on success. As with cards, no answer means no call, so NONE
        // stands for a refusal and not for silence.
        if (outcome.IsAnswered()) receive(outcome ? GENDER(outcome.Rest.ReadAsByte()) : GENDER::NONE);
    });
}
