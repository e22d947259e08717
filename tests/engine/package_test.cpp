// Resource packages: what the packer writes is found and read; what is damaged is refused.
#include <gmock/gmock.h>

#include <cstring>
#include <random>

#include "engine/io/Files.h"
#include "engine/io/PackageFormat.h"
#include "engine/io/ZpExplorer.h"
#include "tests/fixtures/Screen.h"
#include "tools/PackageWriter.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Builds packages in memory, saves them in a test folder and reads them back, first through the zp
// reader, later through Files, which mounts packages beside folders on disk. The refusal tests
// take a sound package and overwrite numbers at fixed offsets. Damaged tables must keep the
// package from opening, a damaged entry must keep its file from opening, and a damaged chunk must
// show when it is read. The offsets rest on one layout: a 128-byte header, the contents, 48-byte
// entries, then the names, so a change of format must be followed here.
constexpr uint32_t kChunk = 4096;

// Half of it can be packed, half can't.
std::string mixedContent(std::size_t size) {
    // The fixed seed makes the bytes repeatable, so a test can call this again with the same size
    // instead of keeping what it packed.
    std::mt19937 random(7);
    std::string content(size, 'a');
    // Chunks 0, 2, 4 stay all 'a' and chunks 1, 3, 5 become noise. A size of 4097 thus gives one
    // chunk that shrinks and a second chunk of a single random byte.
    for (std::size_t i = 0; i < size; ++i)
        if (i / kChunk % 2) content[i] = static_cast<char>(random());
    return content;
}

class PackageTest : public Device {
protected:
    // The name is appended as it is, so the device's folder has to end in a slash. A failed write
    // is reported but doesn't stop the test.
    std::string save(const std::string& name, const std::string& bytes) {
        std::string path = device.folder + name;
        EXPECT_TRUE(Files::get().write(path, bytes));
        return path;
    }
    // Each call overwrites the same test.zpk, so a package from an earlier call shouldn't be read
    // any more after the next one.
    std::unique_ptr<zp::IPackage> open(const std::string& bytes) { return zp::open(save("test.zpk", bytes), false); }
};

std::string readAll(zp::IReadFile& file) {
    std::string content(file.size(), '?');
    // Cutting the string to the count that was read turns a short read into a shorter string,
    // which then fails the comparison.
    content.resize(file.read(content.data(), file.size()));
    return content;
}

// The type of the value decides how many bytes are overwritten: a char one, an int or uint32_t
// four, a uint64_t eight. The bytes go in the machine's own order, which fits the format on
// little-endian machines. The package is taken by value, so the caller's sound one stays as it
// was.
template <class T>
std::string patched(std::string bytes, std::size_t offset, T value) {
    std::memcpy(&bytes[offset], &value, sizeof value);
    return bytes;
}

}  // namespace

// Packages store these hashes in their entries, so the value itself is pinned down: another hash
// function would no longer find the files of packages already written.
TEST(PackageFormat, HashesNamesWithoutCaseAndWithEitherSlash) {
    EXPECT_EQ(zp::nameHash("script/main.lua"), 0xf4de45267f25455bU);
    EXPECT_EQ(zp::nameHash("Script\\MAIN.lua"), 0xf4de45267f25455bU);
}

TEST_F(PackageTest, ReadsAPackageWrittenByHand) {
    // Header, one plain file "hi" named "A", its entry and its name, byte by byte as the format says.
    std::string bytes(
        "ZPAK0300\x80\0\0\0\x01\0\0\0\x82\0\0\0\0\0\0\0\xb2\0\0\0\0\0\0\0"
        "\x30\0\0\0\x02\0\0\0\x02\0\0\0\0\x10\0\0\0\0\0\0\0\0\0\0",
        56);
    // The zeros fill the header up to 128 bytes, where the content starts. "hi" ends at 130
    // (0x82), the offset given for the entries, and 48 bytes later, at 178 (0xb2), the names
    // begin.
    bytes.resize(128);
    bytes += "hi";
    // The entry holds 0x61, the code of a small 'a', as its hash although the name is a capital
    // "A". That is why looking up "a" finds it while the name comes back as written.
    bytes += std::string(
        "\x80\0\0\0\0\0\0\0\x61\0\0\0\0\0\0\0\x02\0\0\0\x02\0\0\0\0\0\0\0\0\0\0\0"
        "\x05\0\0\0\0\0\0\0\x02\0\0\0\0\0\0\0",
        48);
    bytes += "A\n";
    auto package = open(bytes);
    ASSERT_TRUE(package);
    EXPECT_EQ(package->getFileInfo(0)->name, "A");
    EXPECT_EQ(package->getFileInfo("a")->contentHash, 5U);
    EXPECT_EQ(readAll(*package->openFile("a")), "hi");
}

TEST_F(PackageTest, GivesBackWhatWasPacked) {
    PackageWriter writer(kChunk);
    // The sizes lie on and around the chunk borders: nothing at all, less than a chunk, one byte
    // under, exactly one, one byte over, two full ones, and 50,000, which ends inside the
    // thirteenth.
    for (std::size_t size : {0, 1, 5, 4095, 4096, 4097, 8192, 50'000})
        writer.add("dir/" + std::to_string(size), mixedContent(size), "user");
    // The writer is finished twice, so finishing must leave the added files in place for the
    // second round.
    for (bool packTables : {true, false}) {
        auto package = open(writer.finish(6, packTables));
        ASSERT_TRUE(package);
        EXPECT_EQ(package->getFileCount(), 8U);
        for (std::size_t size : {0, 1, 5, 4095, 4096, 4097, 8192, 50'000}) {
            std::string name = "DIR\\" + std::to_string(size);
            auto file = package->openFile(name);
            ASSERT_TRUE(file) << name;
            EXPECT_EQ(readAll(*file), mixedContent(size)) << name;
            char user[6];
            EXPECT_TRUE(package->readFileUserData(name, user, 6));
            // Four bytes were given and six set aside by finish(6, ...), so the rest reads as
            // zeros. Asking for a seventh byte fails instead of giving back a part.
            EXPECT_EQ(std::string(user, 6), std::string("user\0\0", 6));
            EXPECT_FALSE(package->readFileUserData(name, user, 7));
        }
        EXPECT_FALSE(package->hasFile("dir/2"));
        EXPECT_FALSE(package->openFile("dir/2"));
        EXPECT_FALSE(package->getFileInfo(8));
    }
}

TEST_F(PackageTest, ReadsAnyPartOfAFile) {
    PackageWriter writer(kChunk);
    std::string content = mixedContent(5 * kChunk);
    writer.add("big", content);
    writer.add("small", std::string(3000, 'x') + "end");
    auto package = open(writer.finish());
    auto file = package->openFile("big");
    auto other = package->openFile("small");
    // The file has 20,480 bytes. The reads cover a piece of one chunk, a run from the first into
    // the fourth, two bytes across a border, exactly the last chunk, a read that gets 5 of 100
    // bytes because the file ends, and the whole. substr cuts off at the end in the same way.
    for (auto [position, count] : {std::pair{0U, 10U},
                                   {2000, 3 * kChunk},
                                   {kChunk - 1, 2},
                                   {4 * kChunk, kChunk},
                                   {5 * kChunk - 5, 100},
                                   {0, 5 * kChunk}}) {
        file->seek(position);
        std::string part(count, '?');
        part.resize(file->read(part.data(), count));
        EXPECT_EQ(part, content.substr(position, count)) << position;
        EXPECT_EQ(file->tell(), position + part.size());
        // Another file of the package moves the shared stream in between.
        other->seek(3000);
        char end[3];
        EXPECT_EQ(other->read(end, 3), 3U);
        EXPECT_EQ(std::string(end, 3), "end");
    }
    // Seeking past the end stops at the end, so a later read finds nothing rather than starting
    // from a wrapped position.
    file->seek(UINT32_MAX);
    EXPECT_EQ(file->tell(), file->size());
}

TEST_F(PackageTest, PassesOverDeletedFiles) {
    PackageWriter writer;
    // Both names have the same hash. This is no clash as long as one of them is marked deleted,
    // but the second living "a" further down makes the package unreadable, since a lookup couldn't
    // tell the two apart.
    writer.addStored("a", "old", 3, zp::kDeleted);
    writer.addStored("A", "new", 3, 0);
    writer.addStored("gone", "x", 1, zp::kDeleted);
    auto package = open(writer.finish());
    ASSERT_TRUE(package);
    EXPECT_EQ(readAll(*package->openFile("a")), "new");
    EXPECT_FALSE(package->hasFile("gone"));

    writer.addStored("a", "twice", 5, 0);
    EXPECT_FALSE(open(writer.finish()));
    EXPECT_THAT(device.log, HasSubstr("[error]zpk buildHashTable"));
}

TEST_F(PackageTest, RefusesDamagedTables) {
    PackageWriter writer(kChunk);
    for (int i = 0; i < 20; ++i) writer.add("file" + std::to_string(i), "content");
    std::string sound = writer.finish(0, false);
    ASSERT_TRUE(open(sound));
    struct Case {
        const char* what;
        std::string bytes;
    };
    // Twenty contents of 7 bytes follow the header, so the entries start at 268. They can be found
    // and patched like this because finish(0, false) leaves the tables unpacked.
    std::size_t entries = 128 + 20 * 7;
    // Each case breaks one rule and keeps the rest sound. For "fewer names than files" both the
    // stored and the unpacked size become 60, which is exactly file0 to file9 with their line
    // ends, so it is the count of names that fails. Chunks of 4095 bytes are one below the 4096
    // that the sound package uses.
    for (const auto& [what, bytes] : std::initializer_list<Case>{
             {"nothing", ""},
             {"too short", sound.substr(0, 127)},
             {"cut names", sound.substr(0, sound.size() - 1)},
             {"sign", patched(sound, 0, 'X')},
             {"header size", patched(sound, 8, 127)},
             {"more files than entries", patched(sound, 12, 21)},
             {"files beyond counting", patched(sound, 12, UINT32_MAX)},
             {"entries in the header", patched(sound, 16, uint64_t{100})},
             {"entries that wrap", patched(sound, 16, ~uint64_t{0} - 10)},
             {"names before the entries", patched(sound, 24, uint64_t{entries})},
             {"names beyond the end", patched(sound, 24, uint64_t{1} << 40)},
             {"no names", patched(sound, 36, 0)},
             {"fewer names than files", patched(patched(sound, 36, 60), 40, 60)},
             {"names that unpack to 4 GB", patched(sound, 40, UINT32_MAX)},
             {"small chunks", patched(sound, 44, 4095)},
             {"small entries", patched(sound, 52, 40)},
             {"huge entries", patched(sound, 52, UINT32_MAX)},
         })
        EXPECT_FALSE(open(bytes)) << what;
}

TEST_F(PackageTest, RefusesHostileFiles) {
    std::string content = mixedContent(3 * kChunk), packed = PackageWriter::pack(content, kChunk);
    PackageWriter writer(kChunk);
    writer.addStored("a", packed, content.size(), zp::kInChunks);
    std::string sound = writer.finish(0, false);
    std::size_t entry = 128 + packed.size();
    // The package is used without a check, so it has to open even with a damaged entry; the
    // refusal must come from openFile.
    auto opens = [&](const std::string& bytes) { return open(bytes)->openFile("a") != nullptr; };
    EXPECT_TRUE(opens(sound));
    EXPECT_FALSE(opens(patched(sound, entry, uint64_t{1} << 32))) << "beyond the end";
    EXPECT_FALSE(opens(patched(sound, entry, ~uint64_t{0}))) << "an offset that wraps";
    EXPECT_FALSE(opens(patched(sound, entry + 16, UINT32_MAX))) << "stored size";
    // This size would need 1,048,576 chunks and as many positions, where the stored file has
    // three.
    EXPECT_FALSE(opens(patched(sound, entry + 20, UINT32_MAX))) << "unpacked size";
    EXPECT_FALSE(opens(patched(sound, entry + 40, 11))) << "positions that aren't there";
    // The content starts with three 4-byte positions, so the first chunk must begin at 12.
    EXPECT_FALSE(opens(patched(sound, 128, 13))) << "first position";
    EXPECT_FALSE(opens(patched(sound, 132, 12))) << "positions that don't rise";
    // Without the cast eight bytes would be written, and the first chunk would be damaged too.
    EXPECT_FALSE(opens(patched(sound, 136, uint32_t(packed.size())))) << "position behind the end";
    EXPECT_FALSE(opens(patched(patched(sound, entry + 24, 0), entry + 20, UINT32_MAX))) << "plain, beyond the end";

    std::string broken = sound;
    broken[128 + 12 + 8] ^= 0x55;  // in the first chunk
    // The package is gone at the end of this line, so an open file has to keep alive whatever it
    // reads from.
    auto file = open(broken)->openFile("a");
    ASSERT_TRUE(file);
    char buffer[16];
    EXPECT_EQ(file->read(buffer, 16), 0U);
    file->seek(kChunk);
    EXPECT_EQ(file->read(buffer, 16), 16U) << "the others can still be read";
}

TEST_F(PackageTest, RefusesMoreFilesThanItsIndexHolds) {
    std::string names(zp::kMostFiles + 1, '\n');
    std::string entries(names.size() * 48, '\0');
    // Each entry gets its own number as hash; equal ones would be refused as doubles and hide the
    // limit being tested.
    for (uint64_t i = 0; i < names.size(); ++i) std::memcpy(&entries[i * 48 + 8], &i, sizeof i);
    PackageWriter empty;
    std::string bytes = empty.finish();
    for (uint32_t count : {zp::kMostFiles, zp::kMostFiles + 1}) {
        // The empty package is a bare header, so the entries appended behind it start at 128 and
        // the names at 128 + count * 48. Count, offsets and sizes agree in both rounds, which
        // leaves the limit as the one reason to refuse.
        auto file = patched(patched(bytes, 12, count), 32, count * 48);
        file = patched(patched(patched(file, 24, uint64_t{128} + count * 48), 36, count), 40, count);
        EXPECT_EQ(open(file + entries.substr(0, count * 48) + names.substr(0, count)) != nullptr,
                  count == zp::kMostFiles);
    }
}

TEST_F(PackageTest, MountedPackagesCoverEachOtherAndTheDisk) {
    Files& files = Files::get();
    files.addSearchPath(device.folder + "disk");
    save("disk/script/main.lua", "disk");
    save("disk/only.txt", "on disk");
    PackageWriter base, update;
    base.add("script/main.lua", "base");
    base.add("ui/a.png", "picture");
    update.add("Script/Main.lua", "update");
    std::string basePath = save("client.zpk", base.finish()), updatePath = save("update.zpk", update.finish());
    files.addSearchPath(device.folder);
    EXPECT_EQ(files.getFileContent("script/main.lua"), "disk");
    EXPECT_EQ(files.fullPath("script/main.lua"), device.folder + "disk/script/main.lua");

    files.addZpSearchPath("ui");
    ASSERT_TRUE(files.addExplorer("client.zpk", false)) << "found along the search paths";
    EXPECT_FALSE(files.addExplorer(basePath, false)) << "already there";
    EXPECT_EQ(files.getFileContent("script/main.lua"), "base");
    // A file in a package has no path on disk, so its full path is its name within the package.
    EXPECT_EQ(files.fullPath("script/main.lua"), "script/main.lua");
    EXPECT_EQ(files.getFileContent("a.png"), "picture");
    EXPECT_EQ(files.size("a.png"), 7);
    EXPECT_EQ(files.getFileContent("only.txt"), "on disk");

    ASSERT_TRUE(files.addExplorer(updatePath, false));
    EXPECT_EQ(files.getFileContent("script/main.lua"), "update");
    std::vector<std::string> mounted;
    files.getZpExploreLst(mounted);
    // The list keeps the order of mounting and holds full paths, even for the package that was
    // added by its bare name. The later one covers the earlier.
    EXPECT_THAT(mounted, ElementsAre(basePath, updatePath));
    EXPECT_EQ(files.getZpExplorer(updatePath)->packageFilename(), updatePath);

    EXPECT_TRUE(files.removeExplorer(updatePath));
    EXPECT_FALSE(files.removeExplorer(updatePath));
    EXPECT_EQ(files.getFileContent("script/main.lua"), "base");
    EXPECT_TRUE(files.removeExplorer(basePath));
    EXPECT_EQ(files.getFileContent("script/main.lua"), "disk");
}

TEST_F(PackageTest, SearchPathsLeadIntoPackages) {
    PackageWriter base, update;
    base.add("music/click.mp3", "base");
    update.add("music/click.mp3", "update");
    Files& files = Files::get();
    files.setSearchPaths({device.folder, "music"});
    ASSERT_TRUE(files.addExplorer(save("base.zpk", base.finish()), false));
    EXPECT_EQ(files.fullPath("click.mp3"), "music/click.mp3");
    ASSERT_TRUE(files.addExplorer(save("update.zpk", update.finish()), false));
    EXPECT_EQ(files.getFileContent("click.mp3"), "update");
    EXPECT_EQ(files.size("click.mp3"), 6);
    // The name has already been found in a package by now, so an earlier result must not hide the
    // new file.
    save("click.mp3", "disk");
    EXPECT_EQ(files.getFileContent("click.mp3"), "disk") << "the folder comes first among the search paths";
}

TEST_F(PackageTest, ADamagedPackageIsNotMounted) {
    // With 500 bytes it is long enough for a header, so it is refused for what it holds and not
    // for its length.
    std::string path = save("client.zpk", std::string(500, 'x'));
    EXPECT_FALSE(Files::get().addExplorer(path, false));
    EXPECT_FALSE(Files::get().getZpExplorer(path));
    EXPECT_THAT(device.log, HasSubstr("[error] zpk read head error"));
    EXPECT_THAT(device.log, HasSubstr("client.zpk is no sound package"));
    EXPECT_FALSE(Files::get().addExplorer("missing.zpk", true));
    EXPECT_FALSE(Files::get().addExplorer("", false));
}

TEST_F(PackageTest, IsReadFromTheAppsAssets) {
    PackageWriter writer;
    writer.add("a", mixedContent(9000));
    save("assets/client.zpk", writer.finish());
    Files::get().setAssetFolder(device.folder + "assets");
    ASSERT_TRUE(Files::get().addExplorer("client.zpk", true));
    EXPECT_EQ(Files::get().getFileContent("a"), mixedContent(9000));
}

TEST_F(PackageTest, ShowsItsFilesAsATree) {
    PackageWriter writer;
    writer.add("readme", "1234");
    writer.add("ui/b.png", "12");
    writer.add("ui/a/C.png", "123");
    writer.addStored("ui/gone", "12345", 5, zp::kDeleted);
    ZpExplorer explorer;
    ASSERT_TRUE(explorer.open(save("a.zpk", writer.finish()), false));
    const ZpNode& root = explorer.getRoot();
    // The folder comes before "readme", though it was added later and sorts behind it by name. Its
    // size is the sum of everything below: 2 + 3 = 5. The deleted file counts neither as a child
    // nor in the sizes.
    ASSERT_EQ(root.children.size(), 2U);
    const ZpNode& ui = *root.children[0];
    EXPECT_EQ(ui.name, "ui");
    EXPECT_TRUE(ui.isDirectory);
    EXPECT_EQ(ui.fileSize, 5U);
    EXPECT_EQ(root.fileSize, 9U);
    EXPECT_EQ(ui.children[0]->children[0]->lowerName, "c.png");
    EXPECT_EQ(root.children[1]->name, "readme");
}
