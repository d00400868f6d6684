/*
 * Small additions to the stock widgets: fonts chosen by type and looked up among the named assets,
 * and a button with an action for its first drag.
 */
#include "core/widgets/custom_widgets.h"

#include "platform/render/named_assets.h"
#include "platform/ui/label.h"
#include "platform/ui/popup_list.h"

REFLECT(UILabel_Custom, Component, FIELDS(m_Font))
REFLECT(UIPopupList_Custom, Component, FIELDS(m_font))
REFLECT(UIInput_Custom, InputField, FIELDS(keepKeyboardOn))
REFLECT(CustomButtonSingle_Drag, CustomButtonSingle, METHODS(OnDrag))

std::string UILabel_Custom::GetPath(FONTTYPE font) {
    if (font == FONTTYPE::DOSSaemmul) return "Font/Sam3KRFont";
    return font == FONTTYPE::TitleMatchFont ? "Font/NanumGothicEXTRABOLD" : "Font/Nanum";
}

void UILabel_Custom::GiveFont() {
    Ref<Label> label = Object().Get<Label>();
    // The exchange comes last, so the font counts as given only once a label was there; until then
    // OnStart can try again.
    if (!label || m_Font == FONTTYPE::BitmapFont || std::exchange(m_isGiven, true)) return;
    label->SetFont(NamedAssets<Font>::Find(GetPath(m_Font)));
}

void UIPopupList_Custom::OnCreate() {
    if (Ref<PopupList> list = Object().Get<PopupList>()) list->SetFont(NamedAssets<Font>::Find(GetPath(m_font)));
}

void CustomButtonSingle_Drag::OnDrag(glm::vec2) {
    // Emptied before the call, so further drag steps don't repeat the action, and one that the
    // handler adds is kept.
    std::exchange(m_DragEvent, {})();
}
