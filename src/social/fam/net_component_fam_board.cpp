/*
 * Sends a fam board's notes through NetComponent_Notes, which gets the board's packet types, adds
 * the board's own error texts to the replies and passes received notes on to EventHub.
 */
#include "social/fam/net_component_fam_board.h"

#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "social/fam/fam_manager.h"
#include "social/notes/board_notes.h"

NetComponent_FamBoard::NetComponent_FamBoard()
    : NetComponent_Notes(PacketType::CS_REQ_GUILDBBS, PacketType::SC_ANS_GUILDBBS) {}

Reply NetComponent_FamBoard::Wirte(const std::string& text, uint32_t famUID) {
    // FirstReadBoard waits for success, so a refused note doesn't trigger it.
    return NetComponent_Notes::Wirte(text, famUID).Otherwise(TextEnum::Fam_BBSError_Write).OnSuccess(this, [] {
        FamManager::Inst()->FirstReadBoard();
    });
}

Reply NetComponent_FamBoard::Delete(uint64_t messageUID) {
    return NetComponent_Notes::Delete(messageUID).Otherwise(TextEnum::Fam_BBSError_Delete);
}

void NetComponent_FamBoard::RecvNote(Packet& packet) {
    EventHub::AddFamMessage(std::make_shared<FamMessage>(FamMessage::Read(packet)));
}
