#pragma once
#include "platform/scene/scene_object.h"

class Button;
class DateTime;
class Label;
class Preview;
enum class GENDER : int;
enum class NOWSHOPSTATE : int;
struct ItemInfo;

// What stands around the avatar in the shop's scene: what the player can do with the look that it tries on, and until
// when Varuva's shop is open. The wallet and the samples are parts of its template.
class ShopTag : public Component {
    COMPONENT(ShopTag)
public:
    void OnStart() override;

    void Purchase();                    // into the cart, or what is in the cart
    void Confirm();                     // wears it
    void CoordiSave();                  // keeps it as a saved look
    void SaveCollection();              // registers one of its pieces in the collections
    void Default();                     // back to what the player wears
    void UpdateCodi();                  // somebody else has changed that
    void ShowChosen(bool isAnyChosen);  // in the cart

    void SetVaruvaTimeLimit(DateTime time);
    void OpenVaruvaDateTag() { VaruvaDateTag->SetActive(true); }
    void CloseVaruvaDateTag() { VaruvaDateTag->SetActive(false); }

private:
    void LetChoose(const std::vector<const ItemInfo*>& pieces);
    void OnShopButton();
    void OnInvenButton();
    void OnCartButton();
    void ChangeGenderButton(GENDER gender);
    void ShowView(NOWSHOPSTATE view, const char* purchaseSprite);
    void PurchaseInCart(bool isYes);
    Ref<Preview> GetPreview() const;

    Ref<SceneObject> VaruvaDateTag, m_Confirm, m_CoodiSave, m_CollectionSave;
    Ref<Label> VaruvaLimitTimeLabel;
    Ref<Button> m_Purchase;
    NOWSHOPSTATE m_State{};
    bool m_isAnyChosen = false;
};
