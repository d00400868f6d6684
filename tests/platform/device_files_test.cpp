/*
 * Exercises file access on real folders, and digests. The tests that touch the disk begin with a
 * TempFolder, which is also the parent of Files::DataFolder. A write goes through a neighbour
 * named .temp, so a failed one leaves the old content whole. JoinInside is checked on texts alone,
 * and the digest of a file against that of the same bytes in memory.
 */
#include "platform/device/files.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "platform/device/digest.h"
#include "support/temp_folder.h"

TEST(Files, WriteReplacesWholeFilesAndLeavesTheOldOneWhenItFails) {
    TempFolder temp;
    std::string path = temp.File("lists/deep/list.bytes");
    EXPECT_EQ(Files::Read(path), std::nullopt);
    // The length is given because the text holds a zero byte, which would otherwise end it after
    // "old".
    ASSERT_TRUE(Files::Write(path, std::string_view("old\0text", 8)));
    EXPECT_EQ(Files::Read(path), std::string("old\0text", 8));

    // The temporary file cannot be made where a folder of its name stands.
    ASSERT_TRUE(Files::CreateFolder(path + ".temp/x"));
    EXPECT_FALSE(Files::Write(path, "new"));
    EXPECT_EQ(Files::Read(path), std::string("old\0text", 8));
    Files::Delete(path + ".temp");

    // With the folder gone the write succeeds, and the Append after it must keep both the content
    // and the owner-only mode.
    EXPECT_TRUE(Files::Write(path, "new", Files::Access::OwnerOnly));
    EXPECT_TRUE(Files::Append(path, "er"));
    EXPECT_EQ(Files::ReadBytes(path), (std::vector<uint8_t>{'n', 'e', 'w', 'e', 'r'}));
    struct stat info{};
    stat(path.c_str(), &info);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
    EXPECT_EQ(Files::List(temp.File("lists/deep")), std::vector<std::string>{"list.bytes"});
}

TEST(Files, FoldersAreListedMeasuredAndDeletedWhole) {
    TempFolder temp;
    EXPECT_EQ(Files::DataFolder(), temp.File("files"));
    EXPECT_EQ(Files::DataParent(), temp.Path());
    Files::Write(temp.File("keynote/b"), "12");
    Files::Write(temp.File("keynote/a/c"), "345");
    EXPECT_EQ(Files::List(temp.File("keynote")), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(Files::ListAllFiles(temp.File("keynote")), (std::vector<std::string>{"a/c", "b"}));
    EXPECT_EQ(Files::Size(temp.File("keynote")), 5u);
    EXPECT_EQ(Files::Size(temp.File("keynote/b")), 2u);
    EXPECT_TRUE(Files::Delete(temp.File("keynote")));
    // Deleting what is already gone counts as success.
    EXPECT_TRUE(Files::Delete(temp.File("keynote")));
    EXPECT_FALSE(Files::Exists(temp.File("keynote")));
    EXPECT_EQ(Files::Size(temp.File("keynote")), 0u);
}

TEST(Files, NamesFromOutsideNeverLeaveTheirFolder) {
    using namespace std::string_view_literals;
    // A backslash parts folders just as a slash does, and two dots matter only as a whole part, so
    // a..b is a plain name. A name of which nothing remains, such as ./, gives nullopt and not the
    // folder itself.
    struct {
        std::string_view name;
        std::optional<std::string> path;
    } cases[] = {
        {"song_hard.bytes", "/data/song_hard.bytes"},
        {"a/./b", "/data/a/b"},
        {"/etc/passwd", "/data/etc/passwd"},
        {"a..b", "/data/a..b"},
        {"a\\b", "/data/a/b"},
        {"../x", std::nullopt},
        {"a/../../x", std::nullopt},
        {"a\\..\\..\\x", std::nullopt},
        {"..", std::nullopt},
        {"", std::nullopt},
        {"./", std::nullopt},
        {"a\0b"sv, std::nullopt},
    };
    for (const auto& item : cases) EXPECT_EQ(Files::JoinInside("/data/", item.name), item.path) << item.name;
}

TEST(Digest, KnownDigestsOfMemoryAndFiles) {
    TempFolder temp;
    auto abc = Digest::BytesOf("abc");
    EXPECT_EQ(Digest::Md5Hex(abc), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Digest::Hex(Digest::Md5(abc)), Digest::Md5Hex(abc));
    EXPECT_EQ(Digest::Sha256Hex(abc), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    std::string large(200'000, 'x');
    Files::Write(temp.File("large"), large);
    EXPECT_EQ(Digest::Md5HexOfFile(temp.File("large")), Digest::Md5Hex(Digest::BytesOf(large)));
    EXPECT_EQ(Digest::Sha256HexOfFile(temp.File("large")), Digest::Sha256Hex(Digest::BytesOf(large)));
    EXPECT_EQ(Digest::Sha256HexOfFile(temp.File("none")), std::nullopt);
    // On Linux a folder can be opened like a file, and only reading it fails.
    EXPECT_EQ(Digest::Sha256HexOfFile(temp.Path()), std::nullopt);
    // Two equal draws of 128 random bits are too unlikely to matter.
    EXPECT_NE(Digest::RandomBytes(16), Digest::RandomBytes(16));
}
