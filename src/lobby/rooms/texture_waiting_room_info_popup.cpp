/*
 * Writes up to four bonuses below each other, each with its name and value in a colour of its own.
 */
#include "lobby/rooms/texture_waiting_room_info_popup.h"

#include "core/texts/text_manager.h"
#include "platform/ui/label.h"

REFLECT(Texture_WaitingRoomInfoPopup, Texture_Popup, FIELDS(lbBonus, lbBonusValue, vStartPos, fLineWidth, fLineHeight))

void Texture_WaitingRoomInfoPopup::SetBonusParam(const std::array<uint32_t, 4>& bonus) {
    // The rows must stand in the same order as the bonuses that are passed in.
    static constexpr struct {
        const char* color;
        int name;  // the text's number
        const char* unit;
    } lines[] = {{"[80ff00]", 232, "%"}, {"[ffea00]", 231, "%"}, {"[4ce1ff]", 648, "pt"}, {"[ff7fd4]", 647, "pt"}};
    // Moves down only after a line that is shown. With the default sizes, bonuses of 10, 0, 5 and
    // 0 put the first at height 35 and the third at 14, with no gap for the second.
    glm::vec3 place = vStartPos;
    for (size_t i = 0; i < bonus.size(); ++i) {
        bool isShown = bonus[i] > 0;
        std::string name = isShown ? TextManager::GetText(lines[i].name) : "";
        lbBonus[i]->SetText(isShown ? lines[i].color + name : "");
        lbBonusValue[i]->SetText(isShown ? fmt::format("{}{}{}", lines[i].color, bonus[i], lines[i].unit) : "");
        if (!isShown) continue;
        lbBonus[i]->Object().SetLocalPosition(place);
        lbBonusValue[i]->Object().SetLocalPosition(place + glm::vec3(fLineWidth, 0, 0));
        place.y += fLineHeight;
    }
}
