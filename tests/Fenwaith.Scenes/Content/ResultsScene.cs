using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows the results page: right after the battle, while the points are counted up, with a new level, with all medals and offers, after
/// leaving a battle early, and without a battle.
/// </summary>
public sealed class ResultsScene : VisualScene
{
    private static readonly (string Name, Tank Tank, int Damage, int Kills)[] _players =
    [
        ("Mira",                 Tanks.Seth,        6420, 6),
        ("[NORD]Kestrel",        Tanks.Trident,     5180, 3),
        ("Дозорный77",           Tanks.RapierELITE, 4075, 2),
        ("Halcyon_of_the_North", Tanks.FatMary,     2960, 1),
        ("Oz",                   Tanks.Gecko,        640, 0),
        ("Wren",                 Tanks.Lucipher,       0, 0),
    ];

    private readonly SimulatedInput _input = new();

    public override Node Build()
    {
        ExternalServices.Store = new TrialStore();
        ExternalServices.Videos = new TrialVideos();
        return new("Stage") { _input };
    }

    public override IEnumerator<Wait> Play()
    {
        new TankStats(Tanks.Seth.GetTankID()) { Battles = 20, Wins = 2 }.SaveTankStats();
        Environment.SetEnvironmentVariable("FENWAITH_RATE", "https://fenwaith.example/rate");
        Environment.SetEnvironmentVariable("FENWAITH_PROMOTED_HV", "https://fenwaith.example/sky Sky Hunters");
        foreach (var property in new[] { "frcoins", "rateus", "rateustext" }) Preferences.Set(property, 1);
        Preferences.Set("procHV", 100);
        Social.Instance.Notices.In(ActualChatPanel.Private).AddUnread();
        foreach (var language in new[] { StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS })
            foreach (var (result, name) in new[] { (GameResultEnum.Victory, "victory"), (GameResultEnum.NA, "left") })
            {
                UserSettings.Instance.Translation = language;
                UserSettings.Instance.Vasks = 380;
                FillStats(result);
                Scenes.LoadOnTop(AppConstant.SceneGameResults);
                yield return Wait.ForSeconds(0.5);
                yield return TakeScreenshot($"{language}-{name}-1");
                yield return Wait.ForSeconds(1.2);
                yield return TakeScreenshot($"{language}-{name}-2-counting");
                yield return Wait.ForSeconds(5);
                yield return TakeScreenshot($"{language}-{name}-3-medals");
                if (result == GameResultEnum.Victory)
                {
                    yield return Wait.ForOperation(_input.Begin(OpenShop(language)));
                    yield return _input.Click(Scenes.Find(UiText.Gift.Name)!);
                    yield return Wait.ForSeconds(0.5);
                    yield return TakeScreenshot($"{language}-{name}-4-promotion");
                    yield return _input.Press(Key.Escape);
                    yield return Wait.ForSeconds(0.5);
                    yield return TakeScreenshot($"{language}-{name}-5-gift");
                    yield return Wait.ForSeconds(4);
                    yield return Wait.ForOperation(_input.Begin(WatchVideo(language)));
                }
                Scenes.Find("GameResults")!.Parent!.Destroy();
                yield return Wait.ForSeconds(0.1);
            }
        GameStats.Instance.Reset();
        GameNetwork.IsOfflineGame = false;
        Scenes.LoadOnTop(AppConstant.SceneGameResults);
        yield return Wait.ForSeconds(2.5);
        yield return TakeScreenshot("without-record");
    }

    private IEnumerator<Wait> OpenShop(string language)
    {
        yield return _input.Click(Scenes.Find(UiText.Shop.Name)!);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot($"{language}-shop");
        yield return _input.Press(Key.Escape);
        yield return Wait.ForSeconds(0.5);
    }

    private IEnumerator<Wait> WatchVideo(string language)
    {
        yield return _input.Click(Scenes.Find(UiText.FreeCoins.Name)!);
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot($"{language}-video");
        yield return Wait.ForSeconds(4);
        yield return TakeScreenshot($"{language}-video-seen");
        yield return Wait.ForSeconds(3);
    }

    private static void FillStats(GameResultEnum result)
    {
        var stats = GameStats.Instance;
        var vehicles = new List<VehicleController>();
        stats.Reset();
        foreach (var (name, tank, _, _) in _players)
        {
            var vehicle = CreateFromTemplate(tank.TemplatePath).Get<VehicleController>()!;
            vehicle.NickName = name;
            vehicle.PlayerId = vehicles.Count * 2 + 1;
            vehicle.isMine = vehicles.Count == 0;
            vehicle.isTeamA = true;
            vehicle.TankId = tank.GetTankID();
            vehicles.Add(vehicle);
        }
        GameConfig.Player = new() { ID = 1, IsTeamA = true, IsPlatinum = true };
        stats.RefreshPlayers(vehicles);
        stats.EnemyHitPoints = 20000;
        foreach (var ((_, _, damage, kills), vehicle) in _players.Zip(vehicles))
        {
            var playerStats = stats.GetPlayerStats(vehicle.PlayerId);
            playerStats.Damage = damage;
            playerStats.Kills = kills;
            playerStats.IsPlatinum = vehicle.isMine;
            vehicle.Node.Destroy();
        }
        stats.GetPlayerStats(1).HasCapturedEnemyFlag = stats.GetPlayerStats(7).HasReturnedYouFlag = true;
        stats.GetPlayerStats(3).DecapturedPoints = 4;
        stats.GameIsOver(result, 512, 60);
        stats.IsMyPlayerStatsValid = true;
        if (result != GameResultEnum.NA) new BattleMedals(stats).Award();
        new BattleRewards(UserSettings.Instance, UserManager.Instance, stats, BotHostSettings.Current).AddToProfile();
    }
}
