#pragma once
#include "play/cast/game_cast.h"
#include "play/result/result_slot.h"

class CharAni;
class RudevaBridge_CharacterView;
class RudevaBridge_ViewSlot;
enum class EStandType : int;
struct RudevaBridgeUserData;

// The players of the bridge. Nobody sees them on the stage: each stands far from it and is filmed for a view of the
// screen.
class CharManager_RudevaBridge : public GameCast {
    COMPONENT(CharManager_RudevaBridge)
public:
    static constexpr uint32_t EVERYBODY = 0;
    struct CharData {
        Ref<CharInfo> charInfo;
        Ref<RudevaBridge_ViewSlot> viewSlot;  // none for more players than there are views

        Ref<CharAni> Ani() const;
    };

    Routine Init(Ref<RudevaBridge_CharacterView> views);
    int UserCount() const { return int(m_CharData.size()); }
    const CharData* GetCharacterData(uint32_t uid) const;   // null for one who isn't here
    void SetStandAnimation(uint32_t uid, EStandType type);  // at once
    void SettingResult(const std::string& answer, std::vector<RudevaBridgeUserData> userDatas);

protected:
    bool AlwaysHasMaster() const override { return true; }
    bool ShowsNames() const override { return false; }  // the views have them
    void BeforeDressing(CharInfo& looks) override;
    void OnUserLeaves(const UserInfo& user) override;

private:
    void AddChar(int place, const UserInfo& user, RudevaBridge_CharacterView& views);
    void ShowResult(const CharData& player, const RudevaBridgeUserData& result, bool isSuccess, int rank);

    std::map<uint32_t, CharData> m_CharData;  // by uid
};
