#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/app/update/UpdateList.h"

// "Sprigalla/" in the writable folder: the downloaded files, and what is known of them.
//
//   version.txt, download_files.txt    as the server had them last, the list with files in use that it has forgotten
//   local_version.txt                  of the last complete update
//   local_download_files.txt           the downloaded files in use, one a line: a later package covers the earlier ones
//   local_uncompress_file.txt          more search paths, one a line
class UpdateFolder {
public:
    static constexpr const char *kLocalVersion = "local_version.txt", *kLocalFiles = "local_download_files.txt";

    static std::string path(const std::string& file = "");  // of one of these, or of the folder
    static std::string read(const std::string& file);
    static std::string getVersionFormVersionFile(const std::string& file);  // its first line
    static bool write(const std::string& file, const std::string& content);

    // A listed file: where it is used, and where it grows meanwhile, out of the game's sight.
    static std::string storedPath(const std::string& name);
    static std::string partPath(const std::string& name) { return storedPath(name) + ".part"; }
    // Whether what lies there, with this digest, is the listed file. Where the list has no digest for it, a package has
    // to open as one.
    static bool isListed(const UpdateList::File& file, const std::string& path, const std::string& digest);
    static void makeRoom(const std::string& name);    // removes a file where it needs a folder
    static bool moveIn(const std::string& name);      // from there to here, also in a folder's place
    static bool setAside(const std::string& name);    // and back
    static bool removeFile(const std::string& name);  // unmounts it, too; false when it is still there
    static void removePartsExcept(const std::vector<std::string>& names);

    static std::vector<std::string> parseLocalDownloadFile();
    // In the server's order. Writes only what has changed.
    static bool writeLocalDownloadFile(std::vector<std::string> names, const UpdateList& list);
    static void removeAllZpk();  // and all other downloaded files; the list of them stays

    // Mounts the downloaded packages that may be used, and no others. False when those are mounted already. `anew`:
    // even then, since files have been replaced.
    static bool mount(const std::function<bool(const std::string& name)>& mayBeUsed, bool anew = false);
    static bool holdsScripts(const std::string& name);
    static void addResuorceToShearch();
};
