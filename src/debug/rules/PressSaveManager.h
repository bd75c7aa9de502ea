#pragma once

namespace game {

// The few saves that journalists are offered, with the setting "press_mode on". The file "press.json" describes them.
class PressSaveManager {
public:
    struct PressSave {
        std::string Caption, Filename, Desc;
        bool fileDetected = false;
        std::filesystem::path fullPath{};
    };
    struct PressConfiguration {
        std::string Caption, Desc;
        std::vector<PressSave> Saves{};
    };

    static bool AllowPressMode();
    static std::filesystem::path pressDir();
    static constexpr const char* pressJsonTitle = "press.json";
    static std::filesystem::path pressJsonfilename() { return pressDir() / pressJsonTitle; }

    // Reads the configuration, and keeps it for the run if it offers any save. Faulty entries get a stand-in.
    static bool CheckPressModeOnce();

    static std::string GetPressCaption();
    static std::string GetPressDesc();
    static int GetPressSaveCount();
    static const PressSave* GetPressSave(int saveIndex);   // null if there is none

    static bool CheckCanReadFile(const std::filesystem::path& fullPath);
    // Restarts the game from the save. Without a callback, failures are logged.
    static bool LoadPressSave(const PressSave* save, std::function<void(const std::string&)> failCallback = {});

    static PressSave DummyPressSave(int saveIndex);
    static PressConfiguration DummyPressConfig(int numSaves);
};

}   // namespace game
