/*
 * Keeps the tag, balloon and box over the head in step with whichever skeleton the avatar has now.
 * A balloon style waits in m_wantedStyle until FindInBody comes upon a balloon, and DressBalloon
 * then uses it up. The tag's height is read afresh from the avatar's height list each time
 * PlaceNameTag runs.
 */
#include "avatar/render/body/overhead.h"

#include "avatar/model/char_info.h"
#include "avatar/render/avatar_pieces.h"
#include "avatar/tags/char_name_tag.h"
#include "avatar/tags/speech_balloon.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/model.h"

static constexpr float BOX_HEIGHT = 0.3f;

void Overhead::FindInBody() {
    if (!Body()) return;
    if (!m_nameTag) m_nameTag = Body()->GetInChildren<CharNameTag>();
    if (!m_balloon) m_balloon = Body()->GetInChildren<SpeechBalloon>();
    DressBalloon();
}

// Either may have been taken out of the body.
void Overhead::Destroy() {
    if (m_nameTag) Discard(m_nameTag->Object());
    m_nameTag = nullptr;
    RemoveBalloon();
}

void Overhead::ShowNameTag(CharInfo& info) {
    FindInBody();
    if (!m_nameTag) return;
    PlaceNameTag();
    m_nameTag->Refresh(info);
    SetUpBalloon();
}

void Overhead::PlaceNameTag() {
    PlaceNameTagAt(m_countsRide ? m_avatar.heights.WithRide() : m_avatar.heights.OfItems());
}

void Overhead::PlaceNameTagAt(float height) {
    // The box's share is added here, so it holds for a height from any caller: 0.5 becomes 0.8
    // while isDelivery is set.
    if (m_nameTag && Body()) m_nameTag->SetPos(*Body(), height + (isDelivery ? BOX_HEIGHT : 0));
}

void Overhead::CountRide(bool isCounted) {
    // Without a tag the choice is not even stored, and m_countsRide stays as it was.
    if (!m_nameTag) return;
    m_countsRide = isCounted;
    PlaceNameTag();
}

void Overhead::SetUpBalloon() {
    if (Info() && Info()->NameTag) SetUpBalloon(Info()->SpeechBalloonID);
}

void Overhead::SetUpBalloon(int style) {
    m_wantedStyle = style;
    FindInBody();
}

void Overhead::DressBalloon() {
    // If any of these is lacking, the wanted style is kept for the next FindInBody.
    if (!m_balloon || !m_wantedStyle || !Info()) return;
    m_balloon->SetPos(*Body(), m_avatar.heights.OfItems(), balloonDepth);
    m_balloon->SetName(Info()->m_NickName, !Info()->FamName.empty());
    m_balloon->SpeechBalloonType(*std::exchange(m_wantedStyle, std::nullopt));
    m_balloon->m_Info = Info();
    if (Info()->m_Level < 1) m_balloon->SetShadow();
}

void Overhead::RemoveBalloon() {
    if (m_balloon) Discard(m_balloon->Object());
    m_balloon = nullptr;
}

void Overhead::CarryBox(bool isCarried) {
    if (!Body()) return;
    isDelivery = isCarried;
    // One that went with an earlier skeleton may still be on its way out.
    if (m_box && (!isCarried || !m_box->IsChildOf(*Body()))) Discard(std::exchange(m_box, nullptr));
    // A box that already hangs on this body is used again, and only its place, turn and layer are
    // set anew.
    if (isCarried && !m_box) m_box = LoadAsset<Model>("SpecialModel/Delivery")->Create(m_avatar.body.Head());
    if (m_box) {
        m_box->SetLocalPosition({-0.32f, 0, 0.05f});
        m_box->SetLocalEuler({0, -90, -180});
        m_box->SetLayerDeep(Body()->Layer());
    }
    FindInBody();
    PlaceNameTag();
}
