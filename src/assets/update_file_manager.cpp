/*
 * Fetches a list of bundle names and puts it into the set that CheckPatchFile searches, so until
 * the first load has finished every check answers false.
 */
#include "assets/update_file_manager.h"

#include "app/server.h"
#include "assets/bundle_loader.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/nrbf.h"

REFLECT(UpdateFileManager, Component)

Routine UpdateFileManager::LoadUpdateFileManager() {
    std::string url = Server::Inst()->GetPackResourcePath(BinaryDataDefine::UpdateBundleListFile);
    // The assignment replaces the whole set, so names absent from a later list drop out.
    auto read = [this](std::span<const uint8_t> body) {
        std::vector<std::string> names;
        Nrbf::Read(body, names);
        patchBundleList = {names.begin(), names.end()};
    };
    co_await BundleLoader::Inst()->WWWLoad(url, {this, read});
}
