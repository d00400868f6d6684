#include "social/fam/net_component_fam_board.h"

#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "social/board_notes.h"
#include "social/fam/fam_manager.h"

static constexpr Exchange WRITE_FAM_NOTE{PacketType::CS_REQ_GUILDBBS, PacketType::SC_ANS_GUILDBBS, 1};
static constexpr Exchange DELETE_FAM_NOTE{PacketType::CS_REQ_GUILDBBS, PacketType::SC_ANS_GUILDBBS, 2};
static constexpr Exchange READ_FAM_NOTES{PacketType::CS_REQ_GUILDBBS, PacketType::SC_ANS_GUILDBBS, 3};

NetComponent_FamBoard::NetComponent_FamBoard() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GUILDBBS, this, &NetComponent_FamBoard::RecvBBS);
}

Reply NetComponent_FamBoard::Wirte(const std::string& text, uint32_t famUID) {
    return Ask(WRITE_FAM_NOTE, famUID, CountedText{Text::Part(text, 0, TalkInfo::LONGEST)})
        .Otherwise(TextEnum::Fam_BBSError_Write)
        .OnSuccess(this, [] { FamManager::Inst()->FirstReadBoard(); });
}

Reply NetComponent_FamBoard::Delete(uint64_t messageUID) {
    return Ask(DELETE_FAM_NOTE, messageUID).Otherwise(TextEnum::Fam_BBSError_Delete).Then(this, [](Outcome& outcome) {
        EventHub::SuccessSquence_Popup(outcome.IsSuccess);
    });
}

// An empty page has no answer.
void NetComponent_FamBoard::Read(uint32_t famUID, uint64_t below) {
    READ_FAM_NOTES.Request(famUID, below).Send();
}

void NetComponent_FamBoard::RecvBBS(Packet& packet) {
    if (packet.ReadAsByte() == READ_FAM_NOTES.kind)
        EventHub::AddFamMessage(std::make_shared<FamMessage>(FamMessage::Read(packet)));
}
