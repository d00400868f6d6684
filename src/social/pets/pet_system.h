#pragma once
#include "core/popups/popup_base.h"
#include "net/request/reply.h"
#include "social/pet_types.h"
#include "social/pets/pet_rules.h"

class CustomUIInput;
class NetComponent_Pet;
class PetCard;
class PetCardModel;
class PetGrade_Panel;
class PetMessage_Penel;
class PetReName_Panel;
class PetReward_Penel;
class PetStyling_Penel;
struct ItemInfo;
struct PetData;

// The window of one pet: its card, or a page that names it, and the panels that its buttons open. On a sign over a pet
// in a room it opens without the card, does the one thing that the sign asks for, and closes.
class PetSystem : public Popup_Base, public PetRules {
    COMPONENT(PetSystem)
public:
    enum class STATE { NONE, UI_OPEN, CHARACTER_OPEN, TAG_OPEN };  // from the shop, in a room, from a sign
    enum class UI_Open {
        NONE,
        NAMECRATE,
        MAIN,
        MASSAGE,
        REWORD,
        STYLE,
        GRADE,
        BUYING,
        INVEN,
        BUY_AND_USE,
        FEED_AND_BATHE,
        RANDOMBOX,
        RENAME
    };

    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDestroy() override;

    // Opens the card of one of the player's own pets.
    void Select(uint32_t ownerUID, uint64_t petUID);
    // Does what the sign over a pet asks for. The pet is known by its owner alone when that is somebody else.
    void SelectTag(uint32_t openerUID, uint32_t ownerUID, uint64_t petUID, int accID, ePET_ALRAM_STATE plug);
    bool IsLoading() const { return m_coroutineSelect.IsRunning(); }
    static bool IsOpenPetSystem();
    void Close();

    uint64_t PetUID() const { return m_selectPetUID; }
    uint32_t PetMasterUID() const { return m_selectUserUID; }
    bool IsOwn() const;                              // the player's
    std::shared_ptr<PetData> GetCurrentPet() const;  // none before it has a name, and for others' pets
    std::shared_ptr<ItemTableClass> Accessory() const;

    // ---- Its pages. Each of the later ones tells when it closes.
    void SetUIOpen(UI_Open page);
    UI_Open GetUIOpen() const { return m_page; }
    void OnClosePenel(UI_Open closed);
    void InfoUpdate();

    // ---- Its buttons
    void OnNameButton(std::string name);
    void ItemUse(const ItemInfo& item);
    void BuyingOption(int item);  // offers a general item that is missing
    bool IsBusy() const { return m_UpdateCorotine.IsRunning() || m_results.IsRunning(); }

    // ---- Requests
    // Over when the window has shown what the answer brought; gives whether it was a good one.
    Awaitable<bool> Handled(Reply request) const;
    void TellNetError(PetPacketType type) const;
    static Routine UpdateTableCorutine();  // what care uses up and brings; those that overlap are one

    STATE State = STATE::NONE;
    bool m_IsStart = false;

private:
    Routine Start();
    Routine ShowCard();
    Routine Act(ePET_ALRAM_STATE plug);
    bool HasNothingToShow() const;
    void OnClosePopup() override;

    void OnInfo(bool, const std::vector<std::shared_ptr<PetData>>&) { InfoUpdate(); }
    void OnCloseRandomBox() { OnClosePenel(UI_Open::RANDOMBOX); }
    void OnPetResult(PetPacketType type, bool isResult, const std::string& param);
    Routine Result(PetPacketType type, std::string param);
    Routine Named();
    Routine Renamed();
    static Routine RefreshTables(Component& host);
    Routine CaredFor(PetPacketType type, std::string param);
    Routine ChangedForm(PetPacketType type);
    Routine PlayEvolution();
    static Routine WearAgain(Component& host, std::shared_ptr<ItemTableClass> changed);
    Routine ShowModel();

    // By the names of the buttons.
    void FirstName();
    void Rename();
    void Messages();
    void Boost(PetPacketType kind);
    void Styling();
    void OpenPicker(PetPacketType kind);
    bool IsWanted(PetPacketType kind) const;
    void Event();
    void Evolve();
    void OfferReward();
    void PreviewReward();
    Routine Play();
    void Draw();
    Routine Offer(int item);

    uint64_t m_selectPetUID = 0;
    uint32_t m_selectUserUID = 0;
    UI_Open m_page = UI_Open::NONE;
    bool m_areListed = false;  // the player's pets are known

    Ref<SceneObject> uIWidget_base, m_Widget_NameCreate, m_Widget_Main;  // what the first pages share, and two of these
    Ref<PetCard> m_card;
    Ref<PetCardModel> m_model;
    Ref<CustomUIInput> m_InputFirstName;
    Ref<PetMessage_Penel> m_PenelMassage;
    Ref<PetReward_Penel> m_PenelReward;
    Ref<PetStyling_Penel> m_PenlStyling;
    Ref<PetGrade_Panel> m_PenelGrade;
    Ref<PetReName_Panel> m_PenelReName;

    Routine m_coroutineSelect, m_UpdateCorotine, m_results, m_picker, m_buying;
};
