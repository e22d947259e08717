// Archives made here by hand: a zip file is a list of packed files and a directory behind them.
#include "engine/io/Zip.h"

#include <gmock/gmock.h>
#include <zlib.h>

#include "Classes/core/util/CCommonFileFunction.h"
#include "engine/io/Files.h"
#include "tests/fixtures/Screen.h"

namespace {

std::string number(uint64_t value, int bytes) {
    std::string text;
    for (; bytes--; value >>= 8) text += static_cast<char>(value);
    return text;
}

std::string deflated(const std::string& plain) {
    std::string packed(compressBound(plain.size()), '\0');
    z_stream stream{};
    deflateInit2(&stream, 9, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(plain.data()));
    stream.avail_in = static_cast<uInt>(plain.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

struct File {
    std::string name, content;
    bool packed;
};

std::string zip(const std::vector<File>& files, const std::string& comment = "") {
    std::string archive, directory;
    for (const auto& file : files) {
        std::string stored = file.packed ? deflated(file.content) : file.content;
        uint32_t sum =
            crc32(0, reinterpret_cast<const Bytef*>(file.content.data()), static_cast<uInt>(file.content.size()));
        std::string common = number(20, 2) + number(0, 2) + number(file.packed ? 8 : 0, 2) + number(0, 4) +
                             number(sum, 4) + number(stored.size(), 4) + number(file.content.size(), 4) +
                             number(file.name.size(), 2);
        directory += "PK\1\2" + number(20, 2) + common + number(0, 12) + number(archive.size(), 4) + file.name;
        archive += "PK\3\4" + common + number(0, 2) + file.name + stored;
    }
    std::string count = number(files.size(), 2);
    return archive + directory + "PK\5\6" + number(0, 4) + count + count + number(directory.size(), 4) +
           number(archive.size(), 4) + number(comment.size(), 2) + comment;
}

class ZipTest : public Device {
protected:
    std::string save(const std::string& bytes) {
        EXPECT_TRUE(Files::get().write(device.folder + "a.zip", bytes));
        return device.folder + "a.zip";
    }
};

}  // namespace

TEST_F(ZipTest, ReadsStoredAndPackedFiles) {
    std::string big;
    for (int i = 0; i < 100'000; ++i) big += std::to_string(i * 7919LL % 100'003);
    ZipReader reader(
        save(zip({{"dir/", "", false}, {"dir/a", "plain", false}, {"big", big, true}, {"none", "", true}}, "PK")));
    ASSERT_TRUE(reader.isOpen());
    ASSERT_EQ(reader.entries().size(), 4U);
    EXPECT_TRUE(reader.entries()[0].folder());
    EXPECT_EQ(reader.entries()[2].size, big.size());
    auto content = [&](int index) {
        auto bytes = reader.read(reader.entries()[index]);
        return bytes ? std::string(bytes->begin(), bytes->end()) : "damaged";
    };
    EXPECT_EQ(content(1), "plain");
    EXPECT_EQ(content(2), big);
    EXPECT_EQ(content(3), "");
}

TEST_F(ZipTest, RefusesDamagedArchives) {
    std::string sound = zip({{"a", std::string(3000, 'x') + "end", true}});
    for (const std::string& bytes :
         {std::string(), std::string("PK"), sound.substr(1), sound.substr(0, sound.size() - 1)})
        EXPECT_FALSE(ZipReader(save(bytes)).isOpen()) << bytes.size();
    EXPECT_FALSE(ZipReader("/missing.zip").isOpen());

    std::size_t directory = sound.find("PK\1\2");
    for (std::size_t damaged :
         {std::size_t{0}, std::size_t{26}, std::size_t{35}, directory + 16, directory + 24, directory + 42}) {
        std::string bytes = sound;
        bytes[damaged] ^= 0x5A;
        ZipReader reader(save(bytes));
        ASSERT_TRUE(reader.isOpen());
        EXPECT_FALSE(reader.read(reader.entries()[0])) << damaged;
    }
}

TEST_F(ZipTest, IsUnpackedInsideItsFolderOnly) {
    std::vector<std::string> folders;
    std::string out = device.folder + "out/";
    std::string archive = save(zip({{"a/", "", false}, {"a/b.txt", "text", true}}));
    EXPECT_TRUE(CCommonFileFunction::uncompressZip(archive, out, folders));
    EXPECT_THAT(folders, testing::ElementsAre(out + "a/"));
    EXPECT_EQ(Files::get().getFileContent(out + "a/b.txt"), "text");
    for (const char* name : {"../evil", "/tmp/evil", "a/../../evil", "a\\b"}) {
        archive = save(zip({{"first", "1", false}, {name, "x", false}, {"third", "3", false}}));
        EXPECT_FALSE(CCommonFileFunction::uncompressZip(archive, out, folders)) << name;
        EXPECT_FALSE(Files::get().exists(device.folder + "evil") || Files::get().exists(out + "third"));
    }
    EXPECT_EQ(Files::get().getFileContent(out + "first"), "1") << "what came before the fault stays";
    EXPECT_FALSE(CCommonFileFunction::uncompressZip(device.folder + "missing.zip", out, folders));
}
