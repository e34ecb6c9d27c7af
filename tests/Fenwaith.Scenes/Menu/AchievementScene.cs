using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows an achievement in progress, and one that has just been reached, in both languages.</summary>
public sealed class AchievementScene : VisualScene
{
    private readonly SimulatedInput _input = new();

    public override Node Build() => new("Stage") { _input };

    public override IEnumerator<Wait> Play()
    {
        var tankStats = new TankStats(TankManager.AlwaysUnlockedTankId);
        var settings = UserSettings.Instance;
        settings.PlayerName = "Alexey_K";
        settings.IsSelectVoiceLanguage = true;
        settings.LastNewsDateHour = int.MaxValue;
        UserManager.Instance.Wallet.SetStartBalance(248600, 1340);
        foreach (var language in new[] { StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS })
        {
            settings.Translation = language;
            settings.LastAchievementVersion = AppConstant.VersionAchievements;
            settings.ActualOrder = 11;
            settings.LastUsedID = 10;
            settings.ActualStep = 0;
            var manager = new Node("Manager") { new AchievementController { Sound = new() } };
            var menu = new Node("Menu").WithChildren([.. MainMenuScreen.BuildWithHangar(), manager]);
            Scenes.Root.Add(menu);
            MenuManager.Instance!.ShowMenu();
            AchievementController.Instance!.Setup();
            SetKills(6);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot($"{language}-button");
            yield return _input.Click(Scenes.Find("Awards")!);
            yield return Wait.ForSeconds(0.5);
            yield return TakeScreenshot($"{language}-window");
            yield return _input.Press(Key.Escape);
            SetKills(4);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot($"{language}-reached");
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot($"{language}-paid");
            yield return Wait.ForSeconds(3); // waits until the notice has disappeared
            menu.Destroy();
            yield return Wait.ForSeconds(0.1);
        }

        void SetKills(int kills)
        {
            tankStats.Kills = kills;
            tankStats.SaveTankStats();
            AchievementController.DoAchievementStep();
        }
    }
}
