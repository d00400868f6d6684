/*
 * Writes small bundles in memory and checks what comes out of them: assets by name and type, links
 * between assets, refusal of damaged bytes, and the two ways to unload. The cache tests serve such
 * a bundle from two local servers over one folder and fetch it by address, version and checksum.
 * Put writes a new bundle and remembers its checksum, so it has to come before the Fetch that uses
 * that checksum. What the servers were asked for shows whether a fetch was answered from the
 * device.
 */
#include "platform/bundle/bundle.h"

#include <gmock/gmock-more-matchers.h>
#include <gtest/gtest.h>

#include "platform/audio/audio_clip.h"
#include "platform/audio/sound_data.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/files.h"
#include "platform/device/transfer.h"
#include "platform/render/window.h"
#include "platform/scene/scene.h"
#include "platform/stage/animation.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/ui/sprite.h"
#include "server/content/file_server.h"
#include "support/one_clock.h"
#include "support/temp_folder.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

static std::vector<uint8_t> TextBundle(const std::string& text, uint32_t* crc = nullptr) {
    BundleWriter writer("notes.abpack");
    writer.Add("text", "Notes", text);
    std::vector<uint8_t> bytes = writer.Finish();
    // The checksum is read after Finish, when the bytes it stands for are complete.
    if (crc) *crc = writer.Crc();
    return bytes;
}

// Gives "none" instead of failing when the asset is missing, so that the result can be compared in
// one line.
static std::string TextOf(Bundle& bundle) {
    auto asset = bundle.Load<TextAsset>("notes");
    return asset ? std::string(asset->Text()) : "none";
}

TEST(Bundle, HandsOutItsAssetsByNameAndType) {
    Window window({.width = 8, .height = 8, .isOffScreen = true});
    std::string longText(10'000, 'x');
    SoundData::Frame silence[100] = {};
    BundleWriter writer("screen.abpack");
    // The popup names an atlas and another template, and both are in this bundle. Loading the
    // popup has to bring them along.
    writer.Add("template", "Popup", R"({"name": "Popup", "components": [
        {"type": "Sprite", "atlas": "icons", "spriteName": "close"}], "children": [{"template": "parts/row"}]})");
    writer.Add("template", "parts/row", R"({"name": "Row"})");
    writer.Add("atlas", "icons",
               R"({"texture": "icons", "sprites": {"close": {"x": 0, "y": 0, "width": 2, "height": 2}}})");
    writer.Add("picture", "icons", Image(2, 2, Color::Hex(0xFF0000FF)).ToPng());
    writer.Add("sound", "Click", SoundWriter::ToWav(silence, 22050));
    writer.Add("text", "long", longText);
    std::vector<uint8_t> bytes = writer.Finish();
    // The bundle is smaller than one of its texts alone, so its content must be compressed.
    EXPECT_LT(bytes.size(), longText.size());

    std::shared_ptr<Bundle> bundle = Bundle::FromMemory(bytes, writer.Crc());
    EXPECT_EQ(bundle->Name(), "screen.abpack");
    // The names come in the order of adding, and "icons" twice: as an atlas and as a picture. The
    // type asked for decides which one Load gives.
    EXPECT_THAT(bundle->AssetNames(), ElementsAre("Popup", "parts/row", "icons", "icons", "Click", "long"));
    // Letter case does not matter in names.
    EXPECT_EQ(bundle->Load<TextAsset>("LONG")->Text(), longText);
    EXPECT_TRUE(bundle->Load("click").As<AudioClip>());
    EXPECT_FALSE(bundle->Load("click").As<Texture>());
    EXPECT_FALSE(bundle->Load("nothing"));

    // What Load gives is the template; the copy is the object to use and to destroy.
    SceneObject& popup = Scene::Copy(*bundle->Load<SceneObject>("popup"));
    EXPECT_TRUE(popup.FindChild("Row"));
    Ref<Sprite> sprite = popup.Get<Sprite>();
    // The sprite holds the very same atlas and texture that the bundle hands out, not copies of
    // them.
    EXPECT_EQ(sprite->GetAtlas(), bundle->Load<Atlas>("icons"));
    EXPECT_EQ(sprite->MainTexture(), bundle->Load<Texture>("icons"));
    Scene::Destroy(&popup);
}

TEST(Bundle, ModelsTakeComponentsFromTemplates) {
    Window window({.width = 8, .height = 8, .isOffScreen = true});
    BundleWriter writer("door.abpack");
    // The template and the model share the name "door". The template takes the model's objects as
    // its base, adds an Animation at the top, and under "change" adds a MeshRenderer to the child
    // called Wing.
    writer.Add("template", "door", R"({"name": "Door", "template": "door", "components": [
        {"type": "Animation", "clips": ["swing"]}], "change": {"Wing": {"components": [
        {"type": "MeshRenderer", "materials": ["wood"]}]}}})");
    writer.Add("model", "door",
               R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}], "nodes": [{"name": "Wing"}]})");
    writer.Add("clip", "swing", R"({"length": 2, "objects": {"Wing": {"rotation": [[0, 0, 0, 0], [2, 0, 90, 0]]}}})");
    writer.Add("material", "wood", R"({"shader": "none", "queue": 2100, "_MainTex": "grain", "_Color": [1, 0, 0, 1]})");
    writer.Add("picture", "grain", Image(2, 2).ToPng());
    std::shared_ptr<Bundle> bundle = Bundle::FromMemory(writer.Finish());
    // Without a type, the shared name still has to lead to an object.
    ASSERT_TRUE(bundle->Load("door").As<SceneObject>());
    SceneObject& door = Scene::Copy(*bundle->Load<SceneObject>("door"));
    EXPECT_EQ(door.Get<Animation>()->GetClip("swing")->Length(), 2);
    std::shared_ptr<Material> wood = door.FindChild("Wing")->Get<MeshRenderer>()->SharedMaterials().at(0);
    EXPECT_EQ(wood->RenderQueue(), 2100);
    // "_MainTex" names a picture of the same bundle, and the material holds that very texture.
    EXPECT_EQ(wood->MainTexture(), bundle->Load<Texture>("grain"));
    EXPECT_EQ(wood->GetColor("_Color"), Color::Hex(0xFF0000FF));
    Scene::Destroy(&door);
}

TEST(Bundle, RefusesWhateverIsDamaged) {
    uint32_t crc = 0;
    std::vector<uint8_t> good = TextBundle("some text", &crc);
    // The bytes are whole here; only the checksum the caller expects is another.
    EXPECT_THROW(Bundle::FromMemory(good, crc + 1), Error);
    EXPECT_THROW(Bundle::FromMemory({}), Error);
    // Tries every shorter length and one changed bit in each byte. No checksum is passed, so the
    // bundle has to notice the damage from its own bytes.
    for (size_t i = 0; i < good.size(); ++i) {
        std::vector<uint8_t> cut(good.begin(), good.begin() + i), changed = good;
        changed[i] ^= 0x10;
        EXPECT_THROW(Bundle::FromMemory(cut), Error) << i;
        EXPECT_THROW(Bundle::FromMemory(changed), Error) << i;
    }
}

TEST(Bundle, UnloadsWithOrWithoutItsObjects) {
    BundleWriter writer("two.abpack");
    writer.Add("text", "notes", "first");
    writer.Add("text", "other", "second");
    std::vector<uint8_t> bytes = writer.Finish();
    std::shared_ptr<Bundle> bundle = Bundle::FromMemory(bytes);
    std::weak_ptr<TextAsset> notes = bundle->Load<TextAsset>("notes");
    bundle->Unload(false);
    // After Unload(false) an asset that was loaded before is still handed out, but one that was
    // not can no longer be read.
    EXPECT_EQ(TextOf(*bundle), "first");
    EXPECT_FALSE(bundle->Load("other"));
    EXPECT_THAT(Bundle::All(), ElementsAre(bundle));
    // Unload(true) drops the loaded assets too, so the weak pointer expires. The bundle also
    // leaves the list, although the test still holds it.
    bundle->Unload(true);
    EXPECT_TRUE(notes.expired());
    EXPECT_THAT(Bundle::All(), IsEmpty());
}

struct BundleCacheTest : testing::Test {
    // Waits for the request and gives the text of the bundle, or the error if there is none.
    // Exactly one of the two must be there.
    std::string Fetch(const std::string& url, int version, uint32_t crc) {
        auto request = BundleCache::Fetch(url, version, crc);
        while (!request->IsDone()) OneClock::Settle();
        EXPECT_EQ(request->Error().empty(), request->GetBundle() != nullptr);
        return request->GetBundle() ? TextOf(*request->GetBundle()) : request->Error();
    }
    void Put(const std::string& text) {
        std::vector<uint8_t> bytes = TextBundle(text, &m_crc);
        Files::Write(m_data.File("served/a/notes.abpack"), bytes);
    }

    // The folder comes before the servers, as they are built from its path, and so it is also
    // destroyed after them.
    TempFolder m_data;
    FileServer m_server{m_data.File("served")};
    FileServer m_mirror{m_data.File("served")};
    std::string m_path = "/A/notes.abpack";
    uint32_t m_crc = 0;
};

TEST_F(BundleCacheTest, FetchesEachVersionOnceFromAnyMirror) {
    Put("one");
    std::string url = m_server.Url() + "/a/notes.abpack";
    EXPECT_FALSE(BundleCache::Has(url, 1));
    EXPECT_EQ(Fetch(url, 1, m_crc), "one");
    EXPECT_TRUE(BundleCache::Has(url, 1));
    // Another host and other letter case still mean the same bundle, so the mirror is never asked.
    EXPECT_EQ(Fetch(m_mirror.Url() + "/A/Notes.abpack", 1, m_crc), "one");
    EXPECT_THAT(m_mirror.Requests(), IsEmpty());

    Put("two");
    EXPECT_EQ(Fetch(url, 2, m_crc), "two");
    // A newer version takes the place of the older one.
    EXPECT_FALSE(BundleCache::Has(url, 1));
    Put("three");  // under the same version
    // The version is the same but the checksum is not, so the kept copy does not count and the
    // bundle is fetched again.
    EXPECT_EQ(Fetch(url, 2, m_crc), "three");
    // One request each for "one", "two" and "three".
    EXPECT_EQ(m_server.Requests().size(), 3u);

    EXPECT_EQ(BundleCache::Folders().size(), 1u);
    BundleCache::Clear();
    EXPECT_FALSE(BundleCache::Has(url, 2));
}

TEST_F(BundleCacheTest, KeepsNothingOfAFetchThatFailed) {
    Put("one");
    std::string url = m_server.Url() + "/a/notes.abpack";
    EXPECT_THAT(Fetch(url, 1, m_crc + 1), HasSubstr("checksum"));
    // The server misbehaves for one request only, so each fault meets one fetch and the later ones
    // get a proper answer.
    m_server.Misbehave("notes", {.isCutOff = true, .times = 1});
    EXPECT_NE(Fetch(url, 1, m_crc), "one");
    m_server.Misbehave("notes", {.status = 404, .times = 1});
    EXPECT_THAT(Fetch(url, 1, m_crc), HasSubstr("404"));
    // A path that climbs out with ".." is refused as an address.
    EXPECT_THAT(Fetch(m_server.Url() + "/../../etc/passwd", 1, 0), HasSubstr("no address"));
    EXPECT_FALSE(BundleCache::Has(url, 1));
    // None of the failed fetches may leave a file, not even a partial one.
    EXPECT_THAT(Files::ListAllFiles(Files::DataFolder()), IsEmpty());

    // Damaged on the device: it comes anew.
    EXPECT_EQ(Fetch(url, 1, m_crc), "one");
    std::string file = Files::DataFolder() + "/" + Files::ListAllFiles(Files::DataFolder()).at(0);
    // The version and checksum asked for stay the same, so only the file's content can reveal the
    // damage.
    Files::Write(file, "rubbish");
    EXPECT_EQ(Fetch(url, 1, m_crc), "one");
}
