#pragma once
#include "assets/asset_use.h"

struct EquipInfo;

// A model with all that it holds. Its end takes the model out of the scene and releases the bundles.
struct HeldModel {
    ~HeldModel();

    const EquipInfo* item = nullptr;
    Ref<SceneObject> object;
    Ref<SceneObject> particle;  // inactive, until somebody places it
    AssetUse bundle, particleBundle;
};

// A place for one model. What is worn stays until the one that is coming takes its place; a newer wish gives up the
// one that was coming.
class ModelSlot : public Lifetime {
public:
    struct Order {
        AssetUse::Address address;
        AssetUse::Source source = AssetUse::Source::Scrambled;
        const EquipInfo* item = nullptr;
        AssetUse::Address particle = nullptr;  // an effect with a bundle of its own, loaded first

        static Order Of(const EquipInfo& item);
    };

    // When it has arrived the model is Coming(), until the caller wears it or gives it up. One that failed is gone.
    void Load(Order order, Callback<void()> arrived, Callback<void()> failed = {});
    HeldModel& Take(Ref<SceneObject> object, const EquipInfo* item);  // one that needs no bundle is coming
    HeldModel& Wear();
    void Cancel() { m_coming.reset(); }
    void TakeOff() { m_worn.reset(); }
    void Clear() { Cancel(), TakeOff(); }

    HeldModel* Coming() const { return m_coming.get(); }
    HeldModel* Worn() const { return m_worn.get(); }
    const EquipInfo* WornItem() const { return m_worn ? m_worn->item : nullptr; }
    Ref<SceneObject> Object() const { return m_worn ? m_worn->object : nullptr; }
    bool IsLoading() const { return m_coming && !m_coming->particleBundle.IsPending(); }
    void SetActive(bool isActive) const;

    // What it is meant to show, also while it can't.
    const EquipInfo* wish = nullptr;

private:
    void LoadModel(const Order& order, Callback<void()> arrived, Callback<void()> failed);

    std::unique_ptr<HeldModel> m_coming, m_worn;
};

// Destroys an object so that nobody sees it, or finds it by name, for the rest of the frame either.
void Discard(Ref<SceneObject> object);
