/*
 * Holds tables by asset name and either packs them into one bundle or hands them straight to the
 * client's table reader. Load steps the engine until the reader's routine has ended.
 */
#include "support/table_bundle.h"

#include "data/tables/binary_data_define.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/scene/frame_loop.h"

size_t TableBundle::Size() const {
    size_t size = 0;
    for (const auto& [name, bytes] : m_assets) size += bytes->size();
    return size;
}

std::vector<uint8_t> TableBundle::Pack() const {
    BundleWriter writer(BinaryDataDefine::binaryTableFile);
    for (const auto& [name, bytes] : m_assets) writer.Add("text", name, std::span<const uint8_t>(*bytes));
    return writer.Finish();
}

void TableBundle::Load() const {
    // The callback captures this, so the bundle must live as long as the reader may call it.
    BinaryDataReader::assetBundleBinary = [this](const std::string& name) {
        auto found = m_assets.find(name);
        return found == m_assets.end() ? nullptr : found->second;
    };
    Routine loading = BinaryDataReader::Inst()->BinaryDataRead();
    while (loading.IsRunning()) Engine::Step(0.01);
}
