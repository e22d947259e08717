#pragma once

#include <cstdint>
#include <istream>
#include <memory>
#include <stop_token>
#include <string>
#include <string_view>
#include <vector>

// The MD5 digest of bytes, as 32 lower-case hexadecimal digits.
class MD5 {
public:
    MD5();
    explicit MD5(std::string_view text) : MD5() { update(text); }
    ~MD5();
    MD5(const MD5&) = delete;
    MD5& operator=(const MD5&) = delete;

    void reset();
    void update(std::string_view bytes);
    // Anew, from a file on disk. False when it cannot be read, or a stop came first.
    bool setByFilePath(const std::string& path, const std::stop_token& stop = {});
    std::string md5() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};

// Files, folders and versions, for scripts and updates.
class Utils {
public:
    static bool IsDirExist(const std::string& path);
    static bool IsFileExist(const std::string& path);
    // From anywhere the game finds files to a path on disk. The target stays as it was when the source is missing.
    static bool MyCopyFile(const std::string& from, const std::string& to);
    static bool WriteFile(const std::string& name, const std::vector<char>& bytes);  // in the writable folder
    static bool SaveDataToFile(const std::string& path, std::string_view bytes);
    static bool CreatePath(const std::string& path);  // all its folders; it must end with a "/" or "\"
    static bool removeFile(const std::string& path);
    static std::vector<std::string> getAllFileInPath(const std::string& directory);  // files only, not deeper

    static std::string md5File(const std::string& name);  // "" when it cannot be read
    static std::string md5String(const std::string& text) { return MD5(text).md5(); }
    static std::string md5ToLua(const std::string& text) { return md5String(text); }

    // One byte each: "1.2.3" is 1.2.3.0.
    static uint32_t getVersion(int a, int b, int c, int d);
    static uint32_t getVersion(const std::string& text);

    static int64_t getTime();  // processor time used so far, in clock ticks
    // A line ends with "\n", "\r\n" or "\r".
    static std::istream& safeGetLine(std::istream& stream, std::string& line);

    // Kept for scripts that call them.
    static std::string crypt(const std::string& /*text*/) { return ""; }
    static std::string decryp(const std::string& /*text*/) { return ""; }
    static int getFileModifyTime(const std::string& /*path*/) { return 0; }
    static void getAllFileInPathWin(const std::string& /*path*/, std::vector<std::string>& /*names*/) {}
};
