/*
 * Loads the drawings of a face a few at a time and shows the current one on the model's material.
 * Begin fills a queue, ServeQueue turns its entries into requests, and each arrival stores its
 * picture and may serve the queue again, until nothing waits or is pending and onComplete is
 * called. PlayAni only changes the current name; a drawing that comes later shows itself if it
 * bears that name.
 */
#include "avatar/render/face/face_texture.h"

#include "assets/bundle_loader.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/skinned_renderer.h"

REFLECT(FaceTexture, Component, FIELDS(m_currentFaceName))

static constexpr size_t MOST_DRAWINGS_IN_FLIGHT = 6;

void FaceTexture::SetFacial(const std::string& faceName, FIGURE) {
    m_currentFaceName = faceName;
    m_isFixedFacial = false;
    Begin(faceName, SIZE_MAX);
}

void FaceTexture::SetTexture(const std::string& faceName) {
    m_isFixedFacial = true;
    Begin(faceName, 1);
}

void FaceTexture::Begin(const std::string& faceName, size_t most) {
    if (Ref<SkinnedRenderer> mesh = Object().GetInChildren<SkinnedRenderer>(true)) m_Mat = mesh->OwnMaterial();
    // Ending the old uses first gives up their loads, so that a late drawing of the old set can't
    // land in the new maps.
    m_uses.clear();
    m_Dic.clear();
    m_SubDic.clear();
    m_Wait.clear();
    m_haveSubTex = m_isLoadComplet = false;
    if (const auto* frames = ItemManager::Item()->GetFaceABInfoArray(faceName))
        m_Wait.assign(frames->begin(), frames->begin() + ptrdiff_t(std::min(most, frames->size())));
    ServeQueue();
}

size_t FaceTexture::InFlight() const {
    return size_t(std::ranges::count_if(m_uses, &AssetUse::IsPending));
}

void FaceTexture::ServeQueue() {
    // The limit is tested before a request, which may start two loads: with 5 pending, one more
    // expression can make it 7.
    while (!m_Wait.empty() && InFlight() < MOST_DRAWINGS_IN_FLIGHT) {
        std::shared_ptr<ABInfo_Face> frame = std::move(m_Wait.front());
        m_Wait.pop_front();
        Request(*frame, frame);
    }
    if (InFlight() > 0) return;
    m_isLoadComplet = true;
    onComplete();
}

void FaceTexture::Request(const ABInfo_Face& frame, std::shared_ptr<ABInfo> address) {
    // A single drawing is filed under the current name, whatever its own, so that it shows on
    // arrival.
    if (m_isFixedFacial) return Load(address, m_Dic, m_NowFacial);
    Load(address, m_Dic, frame.FaceName);
    auto tanned = std::make_shared<ABInfo>(frame.AssetName + "_skin01", frame.Version, frame.Path + "_skin01");
    if (!BundleLoader::Inst()->IsAssetBundle(*tanned)) {
        // The empty entry makes RefreshSubTexture clear the twin of the expression before, and
        // keeps the two maps equal in size.
        m_SubDic[frame.FaceName] = nullptr;
        return;
    }
    m_haveSubTex = true;
    Load(tanned, m_SubDic, frame.FaceName);
}

void FaceTexture::Load(std::shared_ptr<ABInfo> address, Drawings& drawings, const std::string& name) {
    auto arrived = [this, &drawings, name](AssetUse::Picture picture) {
        if (&drawings == &m_Dic) EventHub::EndLoadingObject();
        drawings[name] = std::move(picture);
        if (name == m_NowFacial) Show();
        // Failed pictures are stored as null and count too. Equal sizes mean that each drawing has
        // its twin settled; a single drawing has none and relies on the second test.
        if (m_Dic.size() == m_SubDic.size() || InFlight() == 0) ServeQueue();
    };
    // Each use sits behind its own pointer, since its callbacks hold its address while the vector
    // grows.
    m_uses.emplace_back(std::make_unique<AssetUse>())->LoadTexture(std::move(address), {this, arrived});
}

void FaceTexture::PlayAni(const std::string& frame) {
    if (m_isFixedFacial) return;
    m_NowFacial = frame;
    Show();
}

// A drawing that could not be loaded leaves the one before it on the face.
void FaceTexture::Show() {
    auto drawing = m_Dic.find(m_NowFacial);
    if (!m_Mat || drawing == m_Dic.end() || !drawing->second) return;
    m_Mat->SetMainTexture(drawing->second);
    RefreshSubTexture();
}

void FaceTexture::RefreshSubTexture() {
    auto tanned = m_SubDic.find(m_NowFacial);
    if (m_Mat && tanned != m_SubDic.end()) m_Mat->Set("_SubTex", tanned->second);
}
