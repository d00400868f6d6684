#pragma once
#include "assets/asset_use.h"
#include "avatar/model/look_types.h"
#include "platform/scene/component.h"

class Material;
struct ABInfo_Face;

// The drawings of a face, one for each expression, and their tanned twins where there are any.
class FaceTexture : public Component {
    COMPONENT(FaceTexture)
public:
    // Load a set of drawings, or only the first of it for good. A set that the catalogue lacks is complete at once.
    void SetFacial(const std::string& faceName, FIGURE figure = FIGURE::NONE);
    void SetTexture(const std::string& faceName);
    bool IsLoadComplete() const { return m_isLoadComplet; }
    Callback<void()> onComplete;

    void PlayAni(const std::string& frame);
    const std::string& NowFacial() const { return m_NowFacial; }
    void RefreshSubTexture();
    bool HaveSubText() const { return m_haveSubTex; }

    std::string m_currentFaceName;  // of the set; empty for a face with one drawing

private:
    using Drawings = std::map<std::string, AssetUse::Picture>;

    void Begin(const std::string& faceName, size_t most);
    void ServeQueue();
    void Request(const ABInfo_Face& frame, std::shared_ptr<ABInfo> address);
    void Load(std::shared_ptr<ABInfo> address, Drawings& drawings, const std::string& name);
    void Show();
    size_t InFlight() const;

    std::shared_ptr<Material> m_Mat;
    Drawings m_Dic, m_SubDic;
    std::deque<std::shared_ptr<ABInfo_Face>> m_Wait;
    std::vector<std::unique_ptr<AssetUse>> m_uses;
    std::string m_NowFacial = "normal";
    bool m_isFixedFacial = true;
    bool m_isLoadComplet = false;
    bool m_haveSubTex = false;
};
