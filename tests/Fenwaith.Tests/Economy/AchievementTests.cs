using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class AchievementTests
{
    private static UserSettings Settings => UserSettings.Instance;

    [Fact]
    public void Achievements_count_only_progress_made_while_they_are_active()
    {
        using var game = TestGame.Start();
        Fight(battles: 7, wins: 7, kills: 7);
        Assert.Null(Update()); // the battles were fought before achievements were introduced
        Fight(battles: 4, wins: 4, kills: 4);
        Assert.Null(Update());
        Assert.Equal((1, 4), (Settings.ActualOrder, Settings.ActualStep));
        Fight(battles: 3, wins: 3, kills: 3);
        Assert.Equal((1, 1250, 7), Update());
        Assert.Equal((2, 0), (Settings.ActualOrder, Settings.ActualStep));
        Fight(battles: 1, wins: 1, kills: 1);
        Assert.Null(Update());
        Fight(battles: 1, wins: 1, kills: 1);
        Assert.Equal((2, 1250, 7), Update());

        Settings.ActualOrder = 40;
        Settings.ActualStep = 1;
        Settings.LastUsedID = 39;
        _ = new TankUpgrades(TankManager.AlwaysUnlockedTankId) { MobilityLevel = 5 };
        Assert.Null(Update()); // the player doesn't own the vehicle
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        Assert.Equal((40, 54256, 1400), Update());
        Assert.True(AchievementProgress.IsFinished);
        _ = new TankUpgrades(TankManager.AlwaysUnlockedTankId) { MobilityLevel = 20 };
        Assert.Null(Update());
        Assert.Equal((4000 + 2 * 1250 + 54256, 36 + 2 * 7 + 1400), (Settings.Coins, Settings.Golds));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Achievement_finished_while_the_player_was_away_is_paid_on_return(bool isCannon)
    {
        using var game = TestGame.Start(new() { Content = WholeGame.Content, Seed = 1 });
        Settings.IsSelectVoiceLanguage = true;
        var other = Tanks.Hawker; // the player hasn't selected this vehicle
        new TankUpgrades(other.GetTankID()).PurchaseTank();
        Settings.ActualOrder = 4;
        Settings.LastUsedID = 3;
        Settings.LastAchievementVersion = AppConstant.VersionAchievements;
        if (isCannon)
            _ = new WeaponUpgrades(other.DefaultPrimaryWeapon) { WeaponLevel = 4, LastWeaponUpgradeTime = Clock.Local };
        else _ = new TankUpgrades(other.GetTankID()) { MobilityLevel = 4, LastEngineUpgradeTime = Clock.Local };
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(1);
        Assert.Equal(4, Settings.LastUsedID);
    }

    [Fact]
    public void Finished_achievement_is_celebrated_in_the_hangar_unless_it_was_seen_already()
    {
        using var game = TestGame.Start(new() { Content = WholeGame.Content, Seed = 1 });
        Settings.IsSelectVoiceLanguage = true;
        Scenes.Load(AppConstant.SceneMainMenu);
        game.Advance(2);
        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Engine);
        Reach();
        Assert.Null(Scenes.Find("Sparks"));
        UpgradeuUI.Instance.GoBack();
        game.Advance(0.4);
        Assert.Equal(1, AchievementController.UnseenCount);
        Assert.NotNull(Scenes.Find("Sparks"));

        Scenes.Load(AppConstant.SceneMainMenu); // the menu also loads after a battle, when the achievement is no longer new
        Assert.False(DoSparksFly());

        AchievementWindow.Instance!.ShowPanel();
        var reached = AchievementProgress.Actual;
        Reach();
        Assert.Contains(reached.QuestName.English, AchievementWindow.Instance.QuestText.Text, StringComparison.Ordinal);
        Assert.Equal(0, AchievementController.UnseenCount);

        Scenes.Load(AppConstant.SceneGameResults); // a clan war interrupted the page, and a new achievement was finished
        game.Advance(1);
        Reach();
        Scenes.Load(AppConstant.SceneMainMenu);
        Assert.True(DoSparksFly());

        bool DoSparksFly()
        {
            var doFly = false;
            for (var i = 0; i < 40; i++)
            {
                game.Advance(0.1);
                doFly |= Scenes.Find("Sparks") != null;
            }
            return doFly;
        }

        void Reach()
        {
            Settings.ActualStep = AchievementProgress.Actual.MaxSteps;
            AchievementController.DoAchievementStep();
            game.Advance(6);
        }
    }

    [Theory]
    [InlineData(3, 3)]
    [InlineData(4, 5)]
    [InlineData(6, 7)]
    [InlineData(30, 39)]
    public void Achievement_numbers_of_the_first_version_are_converted(int before, int now)
    {
        using var game = TestGame.Start();
        Settings.ActualOrder = before;
        Update();
        Update();
        Assert.Equal(now, Settings.ActualOrder);
    }

    [Fact]
    [ExpectsErrors("achievement 41, which does not exist")]
    public void Achievement_rewards_come_from_the_server_and_unknown_ones_are_ignored()
    {
        using var game = TestGame.Start();
        BackEndManager.SaveAchievementPrice("5x20x3000");
        BackEndManager.SaveAchievementPrice("41x1x1");
        var list = AchievementuUIList.Instance;
        Assert.Equal(3000, list.GetAchievement(5).Reward);
        Assert.Equal(20, list.GetAchievement(5).RewardGold);
        Assert.Equal(54256, list.GetAchievement(40).Reward);
        Assert.Equal(1400, list.GetAchievement(41).RewardGold);
        Assert.Equal(40, list.GetAchievementCount());
    }

    /// <summary>Reward and progress have to be saved together, so that they still match if the game is killed at any moment.</summary>
    [Fact]
    public void Achievement_rewards_are_paid_exactly_once_even_if_the_game_is_killed()
    {
        const string profile = "stringpref";
        var chance = new Random(5);
        byte[] onDisk = [];
        var last = 0;
        for (var life = 0; life < 200; life++)
        {
            using var game = TestGame.Start();
            if (life > 0) Files.Write(profile, onDisk);
            AppManager.ResolveFirstStartEver();
            last = Settings.LastUsedID;
            var paid = Enumerable.Range(1, last).Select(AchievementuUIList.Instance.GetAchievement).ToArray();
            Assert.Equal(4000 + paid.Sum(static row => row.Reward), Settings.Coins);
            Assert.Equal(36 + paid.Sum(static row => row.RewardGold), Settings.Golds);

            Update(); // the menu calls this when it opens
            for (var steps = chance.Next(1, 40); steps > 0; steps--)
            {
                if (chance.Next(3) == 0) Fight(battles: 1 + last, wins: 1 + last, kills: 1 + last);
                if (chance.Next(20) == 0) Upgrade();
                if (chance.Next(3) == 0) Update();
                if (chance.Next(4) == 0) Settings.daoManager.SavePreferencNow(); // happens whenever the player spends gold
                game.Advance(chance.NextDouble());
            }
            Files.Finish();
            onDisk = Files.Read(profile)!; // the file is read first, because closing the game changes it
        }
        Assert.InRange(last, 12, 40);

        static void Upgrade()
        {
            var vehicle = new TankUpgrades(TankManager.AlwaysUnlockedTankId);
            if (vehicle.MobilityLevel < 20) vehicle.MobilityLevel += 5;
            else if (vehicle.ProtectionLevel < 20) vehicle.ProtectionLevel += 5;
            else vehicle.ViewRangeLevel = Math.Min(vehicle.ViewRangeLevel + 5, 20);
        }
    }

    private static (int Order, int Coins, int Golds)? Update() =>
        AchievementProgress.Update(secondsToTell: 1) is { } reached
            ? (reached.Order, reached.Reward, reached.RewardGold)
            : null;

    private static void Fight(int battles, int wins, int kills) =>
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = battles, Wins = wins, Kills = kills }.SaveTankStats();
}
