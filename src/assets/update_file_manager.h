#pragma once
#include "platform/scene/singleton.h"

// Knows which bundles the patch servers have in place of the main ones.
class UpdateFileManager : public Singleton<UpdateFileManager> {
    COMPONENT(UpdateFileManager)
public:
    Routine LoadUpdateFileManager();
    // By the bundle's file name in lower case.
    bool CheckPatchFile(const std::string& bundlename) const { return patchBundleList.contains(bundlename); }

private:
    std::unordered_set<std::string> patchBundleList;
};
