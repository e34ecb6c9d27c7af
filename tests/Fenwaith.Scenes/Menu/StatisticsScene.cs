using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the statistics of a new player, and then those of a veteran.</summary>
public class StatisticsScene : MenuPageScene
{
    public override IEnumerator<Wait> Play()
    {
        var settings = UserSettings.Instance;
        settings.PlayerName = "Alexey_K";
        MenuManager.Instance!.ShowMenu();
        StatisticsController.Instance!.Open();
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("new");

        settings.Vasks = 41234;
        settings.LastOrderInLeaderBoard = 1321;
        settings.MedalExecutioner = 12;
        settings.MedalAceGunner = 44;
        settings.MedalTankKiller = 102;
        new TankStats(TankManager.AlwaysUnlockedTankId) { Battles = 1204, Wins = 690, Kills = 3418, Damage = 2940115 }.SaveTankStats();
        StatisticsController.Instance.leaderboard_panel.SetArrows("1284");
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("veteran");
    }
}

public sealed class StatisticsInRussianScene : StatisticsScene
{
    protected override string Language => StaticIdentifiers.RU_TRANS;
}
