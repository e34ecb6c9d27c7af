using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class AchievementTests
{
    private static UserSettings Settings => UserSettings.Instance;

    [Fact]
    public void Achievements_count_only_progress_made_while_they_are_active()
    {
        using var game = TestGame.StartGame();
        AddBattleStats(battleCount: 7, winCount: 7, killCount: 7);
        Assert.Null(UpdateAchievements()); // the battles were fought before achievements were introduced
        AddBattleStats(battleCount: 4, winCount: 4, killCount: 4);
        Assert.Null(UpdateAchievements());
        Assert.Equal((1, 4), (Settings.ActualOrder, Settings.ActualStep));
        AddBattleStats(battleCount: 3, winCount: 3, killCount: 3);
        Assert.Equal((1, 1250, 7), UpdateAchievements());
        Assert.Equal((2, 0), (Settings.ActualOrder, Settings.ActualStep));
        AddBattleStats(battleCount: 1, winCount: 1, killCount: 1);
        Assert.Null(UpdateAchievements());
        AddBattleStats(battleCount: 1, winCount: 1, killCount: 1);
        Assert.Equal((2, 1250, 7), UpdateAchievements());

        Settings.ActualOrder = 40;
        Settings.ActualStep = 1;
        Settings.LastUsedID = 39;
        _ = new TankUpgrades(TankManager.AlwaysUnlockedTankId) { MobilityLevel = 5 };
        Assert.Null(UpdateAchievements()); // the player doesn't own the vehicle
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        Assert.Equal((40, 54256, 1400), UpdateAchievements());
        Assert.True(new AchievementProgress(Settings.Achievements, AchievementuUIList.Instance).IsFinished);
        _ = new TankUpgrades(TankManager.AlwaysUnlockedTankId) { MobilityLevel = 20 };
        Assert.Null(UpdateAchievements());
        Assert.Equal((4000 + 2 * 1250 + 54256, 36 + 2 * 7 + 1400), (Settings.Coins, Settings.Golds));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Achievement_finished_while_the_player_was_away_is_rewarded_on_return(bool isCannonUpgrade)
    {
        using var game = TestGame.StartGame(new() { Assemblies = GameAssemblies.Content, Seed = 1 });
        Settings.IsSelectVoiceLanguage = true;
        var otherVehicle = Tanks.Hawker; // the player hasn't selected this vehicle
        new TankUpgrades(otherVehicle.GetTankID()).PurchaseTank();
        Settings.ActualOrder = 4;
        Settings.LastUsedID = 3;
        Settings.LastAchievementVersion = AppConstant.VersionAchievements;
        if (isCannonUpgrade)
            _ = new WeaponUpgrades(otherVehicle.DefaultPrimaryWeapon) { WeaponLevel = 4, LastWeaponUpgradeTime = Clock.Local };
        else _ = new TankUpgrades(otherVehicle.GetTankID()) { MobilityLevel = 4, LastEngineUpgradeTime = Clock.Local };
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        Assert.Equal(4, Settings.LastUsedID);
    }

    [Fact]
    public void Finished_achievement_is_celebrated_in_the_hangar_unless_it_was_seen_already()
    {
        using var game = TestGame.StartGame(new() { Assemblies = GameAssemblies.Content, Seed = 1 });
        Settings.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Engine);
        FinishAchievement();
        Assert.Null(Scenes.Find("Sparks"));
        UpgradeuUI.Instance.GoBack();
        game.Advance(0.4);
        Assert.Equal(1, AchievementNews.Current.UnseenCount);
        Assert.NotNull(Scenes.Find("Sparks"));

        Scenes.Load(AppConstant.SceneMainMenu); // when the menu loads again, the achievement is no longer new
        Assert.False(AreSparksShown());

        AchievementWindow.Instance!.Open();
        var finishedAchievement = new AchievementProgress(Settings.Achievements, AchievementuUIList.Instance).Current;
        FinishAchievement();
        Assert.Contains(finishedAchievement.QuestName.English, AchievementWindow.Instance.QuestText.Text, StringComparison.Ordinal);
        Assert.Equal(0, AchievementNews.Current.UnseenCount);

        // A clan war interrupts the achievement page, and the player finishes another achievement.
        Scenes.Load(AppConstant.SceneGameResults);
        game.Advance(1);
        FinishAchievement();
        Scenes.Load(AppConstant.SceneMainMenu);
        Assert.True(AreSparksShown());

        bool AreSparksShown()
        {
            var wereSparksShown = false;
            for (var i = 0; i < 40; i++)
            {
                game.Advance(0.1);
                wereSparksShown |= Scenes.Find("Sparks") != null;
            }
            return wereSparksShown;
        }

        void FinishAchievement()
        {
            Settings.ActualStep = new AchievementProgress(Settings.Achievements, AchievementuUIList.Instance).Current.MaxSteps;
            AchievementController.DoAchievementStep();
            game.Advance(6);
        }
    }

    [Theory]
    [InlineData(3, 3)]
    [InlineData(4, 5)]
    [InlineData(6, 7)]
    [InlineData(30, 39)]
    public void Achievement_numbers_of_the_first_version_are_converted(int oldAchievementNumber, int newAchievementNumber)
    {
        using var game = TestGame.StartGame();
        Settings.ActualOrder = oldAchievementNumber;
        UpdateAchievements();
        UpdateAchievements();
        Assert.Equal(newAchievementNumber, Settings.ActualOrder);
    }

    [Fact]
    [ExpectsErrors("achievement 41, which does not exist")]
    public void Achievement_rewards_come_from_the_server_and_unknown_ones_are_ignored()
    {
        using var game = TestGame.StartGame();
        PriceLists.StoreAchievementReward("5x20x3000");
        PriceLists.StoreAchievementReward("41x1x1");
        var achievements = AchievementuUIList.Instance;
        Assert.Equal(3000, achievements.GetAchievement(5).Reward);
        Assert.Equal(20, achievements.GetAchievement(5).RewardGold);
        Assert.Equal(54256, achievements.GetAchievement(40).Reward);
        Assert.Equal(1400, achievements.GetAchievement(41).RewardGold);
        Assert.Equal(40, achievements.GetAchievementCount());
    }

    /// <summary>Reward and progress have to be saved together, so that they still match if the game is killed at any moment.</summary>
    [Fact]
    public void Achievement_rewards_are_paid_exactly_once_even_if_the_game_is_killed()
    {
        const string profileFile = "stringpref";
        var random = new Random(5);
        byte[] savedProfile = [];
        var lastAchievement = 0;
        for (var runIndex = 0; runIndex < 200; runIndex++)
        {
            using var game = TestGame.StartGame();
            if (runIndex > 0)
            {
                Files.Write(profileFile, savedProfile);
                Settings.daoManager.LoadPreferenc(); // the scene has already loaded an empty profile
            }
            GameStart.PrepareProfile();
            lastAchievement = Settings.LastUsedID;
            var paidAchievements = Enumerable.Range(1, lastAchievement).Select(AchievementuUIList.Instance.GetAchievement).ToArray();
            Assert.Equal(4000 + paidAchievements.Sum(static achievement => achievement.Reward), Settings.Coins);
            Assert.Equal(36 + paidAchievements.Sum(static achievement => achievement.RewardGold), Settings.Golds);

            UpdateAchievements(); // the menu calls this when it opens
            for (var remainingActions = random.Next(1, 40); remainingActions > 0; remainingActions--)
            {
                if (random.Next(3) == 0)
                    AddBattleStats(battleCount: 1 + lastAchievement, winCount: 1 + lastAchievement, killCount: 1 + lastAchievement);
                if (random.Next(20) == 0) UpgradeVehicle();
                if (random.Next(3) == 0) UpdateAchievements();
                // The game also saves at once whenever the player spends gold.
                if (random.Next(4) == 0) Settings.daoManager.SavePreferencNow();
                game.Advance(random.NextDouble());
            }
            Files.Finish();
            savedProfile = Files.Read(profileFile)!; // the file is read first, because closing the game changes it
        }
        Assert.InRange(lastAchievement, 12, 40);

        static void UpgradeVehicle()
        {
            var vehicle = new TankUpgrades(TankManager.AlwaysUnlockedTankId);
            if (vehicle.MobilityLevel < 20) vehicle.MobilityLevel += 5;
            else if (vehicle.ProtectionLevel < 20) vehicle.ProtectionLevel += 5;
            else vehicle.ViewRangeLevel = Math.Min(vehicle.ViewRangeLevel + 5, 20);
        }
    }

    private static (int Order, int Coins, int Golds)? UpdateAchievements() =>
        AchievementController.CreateTracker().Update(noticeDelaySeconds: 1) is { } finishedAchievement
            ? (finishedAchievement.Order, finishedAchievement.Reward, finishedAchievement.RewardGold)
            : null;

    private static void AddBattleStats(int battleCount, int winCount, int killCount) =>
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = battleCount, Wins = winCount, Kills = killCount }.SaveTankStats();
}
