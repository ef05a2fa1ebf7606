#include "engine/system/KeptFile.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include <stdexcept>
#include <system_error>

namespace engine {

namespace fs = std::filesystem;

bool KeptFile::read(const std::function<void(std::string& text)>& parse) {
    for (auto& file : {mPath, lastCopy(mPath)}) {
        std::string text;
        try {
            text = readFile(file);
        } catch (const std::system_error& e) {
            if (e.code() == std::errc::no_such_file_or_directory) continue;
            logError(e.what());
            mIsUnreadable = true;
            continue;
        }
        try {
            parse(text);
            mIsKnown = file == mPath;
            return true;
        } catch (std::exception& e) {
            std::error_code ignored;
            fs::rename(file, file.string() + ".damaged", ignored);
            logError(file.string() + " is damaged, and is renamed to " + file.filename().string() + ".damaged: " + e.what());
        }
    }
    return false;
}

void KeptFile::write(std::string_view bytes) {
    if (!mIsKnown && (mIsUnreadable || fs::exists(mPath)))
        throw std::runtime_error(mPath.string() + " or its copy couldn't be read, so they aren't replaced");
    replaceKeptFile(mPath, bytes);
    mIsKnown = true;
}

}
