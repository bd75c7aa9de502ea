#include "core/GameController.h"
#include "economy/Calculator.h"
#include "economy/TimeManager.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/TextField.h"
#include "engine/net/Reachability.h"
#include "engine/system/Browser.h"
#include "game/Preloader.h"
#include "items/ItemInfo.h"
#include "menu/saves/UISaveParentPanel.h"
#include "menu/saves/UISavePopupPanel.h"
#include "online/accounts/UICrossplay.h"
#include "online/rules/accounts/CrossplatformSave.h"
#include "save/SaveFileIO.h"
#include "save/SaveRestore.h"
#include "save/SaveSystem.h"
#include "support/looks/WellDrawn.h"
#include "support/looks/WithoutMarkup.h"
#include "support/services/WithAccounts.h"
#include "ui/UIManager.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using testing::HasSubstr;
using testing::Not;

namespace game {
namespace {

class AccountPanels : public WithAccounts {
protected:
    void Play() {
        Open();
        OpenTree();
        PassOnline(5);
    }
    void AwaitRestart() {
        PassUntil([] { return SaveSystem::HasGame() && *Preloader::bLoadComplete; });
        PassUntil([] { return !FindLoaded<Preloader>(); });
        PassOnline(3);
    }

    // All texts of the newest panel, from the top.
    static std::string Read() {
        std::string text;
        for (const Label* label : UIBasePanel::ActivePanel()->object().GetAllInChildren<Label>())
            text += ReplaceAll(WithoutMarkup(label->Text()), "\u200b", "") + "\n";
        return text;
    }
    static TextField& Field(std::string_view name) {
        for (TextField* field : UIBasePanel::ActivePanel()->object().GetAllInChildren<TextField>()) {
            if (field->object().name == name) return *field;
        }
        throw std::runtime_error(fmt::format("there is no field {}", name));
    }
    void Type(std::string_view name, const std::string& text) {
        EXPECT_TRUE(Press(name));
        Field(name).SetText(text);
        Frame();
    }
    void TapAll(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            ASSERT_TRUE(TapOnline(name)) << name;
            ExpectToBeWellDrawn();
        }
    }
    void OpenSaveManager() {
        UISaveParentPanel::Open();
        PassOnline(1, 0.1);
    }

    static ItemInfo& Life() { return ItemInfo::FindItem("item_amino_acid"); }
    static void KeepBackup(const std::filesystem::path& file, double hours, double cubes) {
        TimeManager::instance().totalTimePlayed = Duration::Seconds(hours * 3600);
        Calculator::SetBank(Cry::MakeC(cubes));
        ASSERT_TRUE(SaveRestore::OverwriteManualBackup(file));
    }
};

TEST_F(AccountPanels, CarryAGameToAnotherMachineAndBack) {
    Play();
    Life().SetOwned(12);
    ui().ShowOptions();
    Pass(1);
    UIBasePanel::ActivePanel()->object().GetInChildren<ScrollView>()->SetNormalizedPosition({0, 0});
    Frame();
    TapAll({"sv_link_save", "sv_create_account"});
    EXPECT_EQ(Calculator::bank().c, 5) << "the first way there is rewarded";
    Type("sv_email", EMAIL);
    Type("sv_password", PASSWORD);
    Type("sv_password_again", PASSWORD);
    TapAll({"sv_sign_up"});
    EXPECT_THAT(Read(), HasSubstr(EMAIL));
    Type("sv_code", "0000");
    TapAll({"sv_confirm"});
    EXPECT_THAT(Read(), HasSubstr("Wrong"));
    TapAll({"w_back"});
    Type("sv_code", CODE);
    TapAll({"sv_confirm", "w_ok", "sv_link_save", "w_transfer_save", "w_cloud_upload", "w_yes"});
    PassOnline(3);
    ASSERT_EQ(Asked("PUT", "/file").size(), 1u);
    UIBasePanel::CloseAllPanels();
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
    Close();
    for (const std::string& name : Files()) {
        std::string bytes = ReadFile(folder / name).value_or("");
        EXPECT_TRUE(bytes.find(SECRET) == bytes.npos && bytes.find(PASSWORD) == bytes.npos) << name;
    }

    TemporaryFolder second;
    application().dataFolder = second.path;
    preferences().Open(second / "preferences.txt");
    SetUpService();
    Play();
    Life().SetOwned(2);
    OpenSaveManager();
    TapAll({"sv_link_save", "w_ok", "sv_continue_with_email"});
    Type("sv_email", EMAIL);
    Type("sv_password", PASSWORD);
    TapAll({"w_log_in", "w_ok", "crossplatform saves", "w_cloud_download"});
    EXPECT_THAT(Read(), testing::ContainsRegex("The game you are playing.*is replaced by.*In the cloud"));
    TapAll({"w_yes"});
    AwaitRestart();
    EXPECT_EQ(Life().owned(), 12);
    EXPECT_EQ(Calculator::bank().c, 5);
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
    EXPECT_EQ(clocks().TimeScale(), 1);

    UIBasePanel::CloseAllPanels();
    OpenSaveManager();
    TapAll({"local saves", "w_load", "w_yes"});
    AwaitRestart();
    EXPECT_EQ(Life().owned(), 2);
    EXPECT_EQ(gameLog.Count(SECRET) + gameLog.Count(PASSWORD), 0);
    Close();
}

TEST_F(AccountPanels, ListLocalBackupsAndRestoreOneWithoutAnyService) {
    OverrideSetting("api_host", "");
    Play();
    WriteFile(SaveRestore::GetFullBackupPath(1), "no save");
    OpenSaveManager();
    EXPECT_THAT(Read(), HasSubstr("can't be read any more"));
    UIBasePanel::CloseAllPanels();
    KeepBackup(SaveRestore::GetFullBackupPath(2), 1, 20);
    KeepBackup(SaveRestore::GetFullBackupPath(4), 3, 40);
    WriteFile(folder / "savebackup_BeforeLastRebirth.gd", "none either");
    Calculator::SetBank(Cry::MakeC(1));
    OpenSaveManager();
    EXPECT_THAT(Read(), HasSubstr("No service"));
    EXPECT_THAT(Read(), Not(HasSubstr("+5")));
    TapAll({"local saves"});
    Pass(1);
    EXPECT_THAT(Read(), testing::ContainsRegex("Before the legacy protocol.*can't be read.*Backup 1.*3 Hours.*Backup "
                                               "2.*60 Minutes.*Backup 3[^L]*can't be read[^L]*$"));
    EXPECT_THAT(Read(), Not(HasSubstr("Your own")));
    TapAll({"w_load", "w_yes"});
    AwaitRestart();
    EXPECT_EQ(Calculator::bank().c, 40);
    EXPECT_TRUE(service.Requests().empty());
}

TEST_F(AccountPanels, OfferTestersSlotsOfTheirOwn) {
    OverrideSetting("mode", "BETA");
    Play();
    SaveRestore::OpenBackupUI();
    Pass(2);
    TapAll({"w_manual_saves", "w_save", "w_yes"});
    EXPECT_THAT(Read(), HasSubstr("Load"));
    EXPECT_THAT(Files(), testing::Contains(testing::StartsWith("savedGamesBackupManual_")));
}

TEST_F(AccountPanels, TakeAPasswordOfEightCharactersAndNeverGiveItAway) {
    Play();
    UICrossplay::ShowLogin();
    Pass(1);
    TapAll({"sv_continue_with_email"});
    Type("sv_email", "ada");
    Hit(Key::Tab);
    EXPECT_THAT(Read(), HasSubstr("ada is not a valid e-mail."));
    Type("sv_email", EMAIL);
    Type("sv_password", "sévèn77");
    Hit(Key::Enter);
    TapOnline("w_log_in");
    EXPECT_THAT(Read(), HasSubstr("8 characters or longer"));
    EXPECT_TRUE(Asked("POST", "user-login").empty());

    Type("sv_password", "sévèn778");
    EXPECT_THAT(Read(), Not(HasSubstr("778")));
    SetClipboardText("before");
    for (auto key : {Key::A, Key::C, Key::X})
        input().Add({.kind = InputEvent::KeyDown, .key = key, .withControl = true});
    Hit(Key::Enter);
    PassOnline(1);
    EXPECT_EQ(ClipboardText(), "before");
    EXPECT_THAT(Read(), HasSubstr("Wrong password"));
    TapAll({"w_back", "eye"});
    EXPECT_THAT(Read(), HasSubstr("sévèn778"));

    TapAll({"sv_create_account"});
    Type("sv_email", "ada");
    Type("sv_password", "trilobites");
    Type("sv_password_again", "trilobite");
    Type("sv_password", "trilobite");
    Hit(Key::Tab);
    EXPECT_THAT(Read(), Not(HasSubstr("do not match"))) << "either of them can be put right";
}

TEST_F(AccountPanels, SayWhatWentWrongAndReturnToTheList) {
    Play();
    SignIn();
    Change([](Cloud& cloud) {
        cloud.metaData = {{"dateUpdated", cloud.now},
                          {"gameVersion", "99_0_0"},
                          {"saveFiles", Json::Array{Json::Object{{"dateCreated", 5}, {"playTime", 10}},
                                                    Json::Object{{"dateCreated", 6}, {"playTime", 9000}}}}};
    });
    OpenSaveManager();
    TapAll({"crossplatform saves"});
    EXPECT_THAT(Read(), testing::ContainsRegex("In the cloud.*newer.*On this machine.*Older copy 2.*Older copy 1"));
    Answer("GET", "saves-history-url-upload", {500, "The cloud is full"});
    TapAll({"w_cloud_upload", "w_yes"});
    EXPECT_THAT(Read(), HasSubstr("The cloud is full"));
    TapAll({"w_back"});
    EXPECT_EQ(clocks().TimeScale(), 0);

    UIBasePanel::ActivePanel()->ClosePanel();
    Answer("GET", "saves-history-metadata", {.body = "{}"});
    Pass(0.6);
    TapAll({"crossplatform saves", "w_back", "sv_try_again", "w_back"});
    UIBasePanel::ActivePanel()->ClosePanel();
    *reachStandIn = false;
    Pass(1);
    EXPECT_THAT(Read(), HasSubstr("in no network"));
    EXPECT_FALSE(SaveSystem::IsAutoSaveActive());
    UIBasePanel::ActivePanel()->ClosePanel();
    EXPECT_TRUE(SaveSystem::IsAutoSaveActive());
    EXPECT_EQ(clocks().TimeScale(), 1);
}

TEST_F(AccountPanels, KeepTheGameStillWhenThePlayerDoesNotStartOver) {
    Play();
    OpenSaveManager();
    TapAll({"w_delete_save", "w_yes", "w_no"});
    EXPECT_EQ(clocks().TimeScale(), 0) << "nothing is saved while the list is open";
}

TEST_F(AccountPanels, ReplaceAForgottenPasswordAndSayThatNoKeyringHasTheSignIn) {
    keyring->isLocked = true;
    Play();
    UICrossplay::ShowLogin();
    Pass(1);
    TapAll({"sv_continue_with_email", "sv_forgot_password"});
    Type("sv_email", EMAIL);
    TapAll({"sv_send_code"});
    Type("sv_code", CODE);
    Type("sv_new_password", PASSWORD);
    Type("sv_password_again", PASSWORD);
    TapAll({"sv_confirm", "w_ok"});
    ASSERT_EQ(Asked("POST", "user-confirm-forgot-password").size(), 1u);
    Type("sv_email", EMAIL);
    Type("sv_password", PASSWORD);
    TapAll({"w_log_in"});
    EXPECT_THAT(Read(), testing::ContainsRegex("Your account.*no keyring"));
}

TEST_F(AccountPanels, ForgetAChangedPasswordAndRememberTheSwitch) {
    Play();
    SignIn();
    UICrossplay::Show();
    Pass(1);
    EXPECT_THAT(Read(), Not(HasSubstr("keyring")));
    TapAll({"sv_manage_acct", "w_change_password"});
    Type("sv_new_password", PASSWORD);
    Type("sv_password_again", PASSWORD);
    TapAll({"sv_confirm", "w_ok", "sv_manage_acct", "w_change_password"});
    EXPECT_EQ(Asked("POST", "user-change-password").size(), 1u);
    EXPECT_EQ(Field("sv_new_password").Text(), "");

    TapAll({"w_back"});
    for (bool isOn : {false, true}) {
        TapAll({"w_transfer_save", "w_auto_upload"});
        EXPECT_EQ(CrossplatformSave::AutoSavesEnabled(), isOn);
        OpenCloudSaves::DisableThisView();
        Pass(1);
    }
    OpenCloudSaves::DisableView();
    Pass(1);
    EXPECT_FALSE(UIBasePanel::ActivePanel());
}

TEST_F(AccountPanels, DeleteAnAccountAfterTwoQuestions) {
    Play();
    SignIn();
    UICrossplay::Show();
    Pass(1);
    auto saysYesTwice = [this] {
        for (int question = 0; question < 2; ++question) {
            PassOnline(0.5, 0.1);
            TapAll({"w_yes"});
        }
    };
    Answer("POST", "user-remove", {500, "Not today"});
    TapAll({"sv_manage_acct", "w_delete_account"});
    saysYesTwice();
    EXPECT_THAT(Read(), HasSubstr("Not today"));
    Answer("POST", "user-remove", {.body = R"("gone")"});
    TapAll({"w_back", "sv_manage_acct", "w_delete_account"});
    saysYesTwice();
    EXPECT_EQ(UserAccount::state(), UserAccount::State::SignedOut);
    EXPECT_FALSE(UIBasePanel::ActivePanel());
    EXPECT_EQ(clocks().TimeScale(), 1);
}

TEST_F(AccountPanels, LeadFromAnExpiredSessionToTheSignIn) {
    Play();
    SignIn();
    Answer("POST", "user-refresh-token", {401, "no"});
    PassUtc(3600_s);
    PassOnline(3);
    UIBasePanel::CloseAllPanels();
    Pass(1);
    TapAll({"backup", "w_log_in", "sv_continue_with_email"});
    EXPECT_EQ(clocks().TimeScale(), 0);
    Type("sv_password", PASSWORD);
    TapAll({"w_log_in", "w_ok"});
    EXPECT_EQ(UserAccount::state(), UserAccount::State::SignedIn);
    EXPECT_FALSE(Press("backup"));
}

TEST_F(AccountPanels, LinkTheRolesOfTheCommunityOnceThePlayerIsSignedIn) {
    std::string opened;
    *browserStandIn = [&](const std::string& url) { return opened = url, true; };
    OverrideSetting("linked_roles_host", service.Url());
    service.On("POST", "/linked-roles/update", Reply{.body = R"({"message": "You are a shark"})"});
    Play();
    auto openRoles = [&] {
        ui().ShowOptions();
        Pass(1);
        TapAll({"tab Community", "roles_link"});
    };
    openRoles();
    TapAll({"w_log_in", "sv_continue_with_email"});
    UIBasePanel::CloseAllPanels();
    Pass(1);
    SignIn();
    openRoles();
    TapAll({"roles_open_page"});
    EXPECT_THAT(opened, HasSubstr("/linked-roles?email=ada"));
    TapAll({"roles_update"});
    EXPECT_THAT(Read(), HasSubstr("You are a shark"));
}

TEST_F(AccountPanels, LeadFromTheReminderToTheSignIn) {
    Play();
    ItemInfo::FindItem("stat_ascend").SetOwned(4);
    TimeManager::instance().totalTimePlayed = 400_s;
    EXPECT_FALSE(Press("backup"));
    PassOnline(120);
    UIBasePanel::CloseAllPanels();
    Pass(1);
    TapAll({"backup", "sv_open_settings"});
    Pass(0.5);
    TapAll({"sv_link_save", "sv_continue_with_email"});
}

}   // namespace
}   // namespace game
