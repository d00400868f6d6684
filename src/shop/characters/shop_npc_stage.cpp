/*
 * Films a shop character in a studio of its own and shows the film on this object's picture. Enter
 * builds the studio, dresses a body from the character's records, adds the controller and waits
 * for clips and clothes; then SetData brings the balloon. Until that is done the picture is off
 * and Character() gives nothing, and so it stays when there is no user record. ShowStudio turns
 * camera and controller on and off with the component.
 */
#include "shop/characters/shop_npc_stage.h"

#include "avatar/animation/dance_table.h"
#include "avatar/model/char_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/render/layers.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_ui.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "platform/ui/sprite.h"
#include "shop/characters/char_ctrl_shop_npc.h"

REFLECT(ShopNpcStage, Component, FIELDS(m_BalloomPos, m_iUiDepth))

static constexpr const char* SHOWN_LAYER = "Player1";

// The studio is created without a parent, so it has to be destroyed here; the camera and the body
// hang under it.
void ShopNpcStage::OnDestroy() {
    Scene::Destroy(m_studio);
}

void ShopNpcStage::ShowStudio(bool isShown) {
    if (m_camera) m_camera->Object().SetActive(isShown);
    if (m_shopNpc) m_shopNpc->SetEnabled(isShown);
}

void ShopNpcStage::BuildStudio() {
    constexpr glm::vec3 FAR_AWAY{400, 0, 0};
    constexpr int PIXELS_HIGH = 512;
    m_studio = Scene::Create("ShopNpc_Studio");
    m_studio->SetPosition(FAR_AWAY);
    Ref<SceneObject> camera = Templates::Create("Camera/Shop_CameraDealer", m_studio);
    m_camera = camera->GetInChildren<Camera>(true);
    Ref<TextureWidget> picture = Object().Get<TextureWidget>();
    // Keeps the widget's proportions, so the picture is not stretched: 300 by 400 gives 512 * 300
    // / 400 = 384 pixels across.
    int width = PIXELS_HIGH * picture->Width() / picture->Height();
    m_camera->SetTarget(std::make_shared<RenderTarget>(width, PIXELS_HIGH, "shop character"));
    m_camera->SetLayerMask(Layers::Mask({SHOWN_LAYER}));
    picture->SetTexture(m_camera->Target()->Picture());
}

Routine ShopNpcStage::Enter(int npcId, AddController addController) {
    constexpr int SLOT = 99;
    constexpr float SETTLING_SECONDS = 0.4f;
    std::shared_ptr<NPCInfo> record = BinaryDataReader::GetNPCInfo(npcId);
    std::shared_ptr<UserInfo> user = BinaryDataReader::ReadNPCInfo(npcId);
    Object().Get<TextureWidget>()->SetEnabled(false);
    if (!user) co_return;
    user->m_SlotNum = SLOT;
    BuildStudio();

    SceneObject& body = Scene::Create(user->NickName(), m_studio);
    body.SetLayer(Layers::Index(GameLayers::HIDDEN));
    body.SetLocalEuler({0, 180, 0});
    Ref<CharInfo> looks = body.Add<CharInfo>();
    looks->GetCharRnd()->SetSlotNumber(SLOT);
    looks->m_SlotNum = SLOT;
    CustomFunction::InputCharInfo(*looks, *user, true, false);

    DanceTable& dances = Object().GetOrAdd<DanceTable>();
    dances.LoadShopNpcTable();
    m_shopNpc = addController(body);
    m_shopNpc->m_Slot = SLOT;
    m_shopNpc->m_Gender = user->Gender;
    m_shopNpc->m_Figure = user->Figure();
    m_shopNpc->SetUserInfo(user);
    m_shopNpc->SetCharInfo(looks);
    m_shopNpc->Init_ShopNPC(record, dances);
    co_await EndOfFrame();
    co_await Within(LONGEST_WAIT, [this, looks] { return !looks->NowLoading() && !m_shopNpc->NowLoadingGeneric(); });
    co_await Seconds(SETTLING_SECONDS);  // hair and clothes hang by then
    co_await m_shopNpc->SetData(m_BalloomPos, m_iUiDepth);

    // The body was put on the hidden layer and the camera films only SHOWN_LAYER, so it comes into
    // view now, after the waits and before the picture is switched on.
    CustomFunction::ChangeLayerAll(body, SHOWN_LAYER);
    Object().Get<TextureWidget>()->SetEnabled(true);
    m_isReady = true;
}
