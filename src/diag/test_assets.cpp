/*
 * Tries out the way from a scrambled bundle to a usable asset. An outer bundle holds assets that
 * are themselves scrambled bundles; OpenScrambled reads one, unscrambles it with its name and
 * opens it from memory. TestDanceAssetLoader downloads such a bundle and passes the clip inside
 * through a callback to the avatar's animator, while ResourceLoadTest does the same opening for
 * each asset of a bundle on disk.
 */
#include "diag/test_assets.h"

#include "app/resources_file_define.h"
#include "assets/anti_cache.h"
#include "assets/scramble.h"
#include "core/screens/error_popup.h"
#include "diag/debug.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/device/files.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"

REFLECT(TestDanceAssetLoader, Component, FIELDS(url, obj))
REFLECT(ResourceLoadTest, Component)

static constexpr const char* TEST_DANCE = "Dance1";

TestDanceAssetLoader::TestDanceAssetLoader()
    : url("https://" LIVE_CONTENT_ADDRESS "/QuaveraM/Android/Ani/Dance/172_d_m_1_7_03") {}

void TestDanceAssetLoader::OnCreate() {
    // The override is this component's own, so clips are exchanged in it while the shared
    // controller, which is const, stays as it was.
    m_HumanoidOverCon = std::make_shared<AnimatorOverride>(LoadAsset<const AnimatorController>("AniCtrl/BubbleDance"));
    m_HumanoidOverCon->SetName("BubbleDance");
    // The avatar is used at once, so obj must be set before OnCreate runs; the constructor fills
    // in only url.
    m_Animator = obj->GetInChildren<Animator>();
    m_Animator->SetController(m_HumanoidOverCon);
}

void TestDanceAssetLoader::OnFrame() {
    if (isStarted) return;
    elapsedTime += Time::Delta();
    // Set before the download begins and never taken back, so there is one attempt, even if it
    // fails.
    isStarted = elapsedTime > 1;
    if (isStarted) iStartDownLoadDanceAsset({this, &TestDanceAssetLoader::LoadAnim});
}

void TestDanceAssetLoader::ChangeAnimation(const std::string& _aniName, std::shared_ptr<AnimationClip> _aniClip) {
    _aniClip->SetName(_aniName);
    m_HumanoidOverCon->SetClip(_aniName, _aniClip);
    DEBUG::Log("Loaded Animation");
}

std::vector<uint8_t> TestDanceAssetLoader::DecryptMethod(std::span<const uint8_t> encryptedData,
                                                         const std::string& fileName) {
    DEBUG::Log("Decrypt File Name : " + fileName);
    // The name takes part in the unscrambling, so it must be exactly the one under which the outer
    // bundle lists the asset.
    return Scramble::Reveal(encryptedData, fileName);
}

// The bundle that lies scrambled in another one.
static std::shared_ptr<Bundle> OpenScrambled(const Bundle& outer, const std::string& asset) {
    std::optional<std::vector<uint8_t>> stored = outer.Read(asset);
    // An asset that can't be read gives a null pointer instead of an Error.
    return stored ? Bundle::FromMemory(TestDanceAssetLoader::DecryptMethod(*stored, asset)) : nullptr;
}

Routine TestDanceAssetLoader::iStartDownLoadDanceAsset(Use setAnimFuction) {
    DEBUG::Log("Start DownLoad Animation");
    std::string address = url + ".abpack";
    std::unique_ptr<BundleRequest> request = BundleCache::Fetch(AntiCache::URLAntiCacheRandomizer(address), 1, 0);
    co_await Until([&] { return request->IsDone(); });
    if (!request->Error().empty()) {
        // Names the plain address, not the altered one that was requested.
        ErrorPopup::PopupWWW(request->Error() + "\n", address);
        DEBUG::Log(address);
        // Ends the routine, so the code below only sees a request without an error.
        throw Error("WWW download had an error:" + request->Error());
    }
    std::shared_ptr<Bundle> outer = request->GetBundle();
    if (outer->AssetNames().empty()) co_return DEBUG::Log("에셋이 존재하지 않습니다! Encrypted Asset");
    std::shared_ptr<Bundle> inner = OpenScrambled(*outer, outer->AssetNames().front());
    if (!inner || inner->AssetNames().empty()) co_return DEBUG::Log("에셋이 존재하지 않습니다! Decrypted Asset");
    // The clip gets the name TEST_DANCE and not its own, because ChangeAnimation uses that name to
    // choose which clip of the controller to replace.
    setAnimFuction(inner->Load<AnimationClip>(inner->AssetNames().front()), TEST_DANCE);
    // By now the avatar uses the clip from the inner bundle, hence false here. Only a copy of
    // bytes was taken from the outer one, so it can go with all it holds.
    inner->Unload(false);
    outer->Unload(true);
}

void ResourceLoadTest::OnStart() {
    std::string folder = Files::DataFolder() + "/Test";
    resourcepath = folder + "/Clips";
    anis_byteOutputPath = folder + "/Bytes";
    encryptedPath = folder + "/Encrypted";
    outputPackPath = folder + "/Bundles";
    // Comes last because the routine needs outputPackPath from its first line on.
    AssetBundletestLoad();
}

Routine ResourceLoadTest::AssetBundletestLoad() {
    std::shared_ptr<Bundle> outer = Bundle::FromFile(outputPackPath + "/BOMB.abpack");
    for (const std::string& asset : outer->AssetNames()) {
        std::shared_ptr<Bundle> inner = OpenScrambled(*outer, asset);
        if (!inner->AssetNames().empty()) inner->Load(inner->AssetNames().front());
        // Opens one asset per frame, so a large bundle doesn't hold up a single frame for its
        // whole length.
        co_await NextFrame();
    }
    outer->Unload(true);
}
