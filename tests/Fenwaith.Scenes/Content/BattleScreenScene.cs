using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the battle screen in each of its states, during a battle in which no vehicle moves.</summary>
public class BattleScreenScene : VisualScene
{
    private static readonly Vector2 _middle = new(256, 190);

    /// <summary>
    /// The vehicles of the player's team, with positions in metres relative to the centre of the battle. The enemies come from the north.
    /// </summary>
    private static readonly (string Name, Tank Model, float X, float Z, float Heading)[] _friends =
    [
        ("You",                  Tanks.Trident,   0, -36,   0),
        ("Kestrel",              Tanks.Seth,    -13, -22,  10),
        ("Mira",                 Tanks.Raven,    15, -18, -10),
        ("Дозор",                Tanks.Gecko,    22, -38, -20),
        ("Halcyon_of_the_North", Tanks.Shadow,  -24, -34,  15),
        ("Wren",                 Tanks.Hornet,    9, -52,   0),
    ];

    private static readonly (string Name, Tank Model, float X, float Z, float Heading)[] _enemies =
    [
        ("Basalt", Tanks.Rapier,     1, 10, 200),
        ("Orlok",  Tanks.Draco,    -16, 18, 160),
        ("Vesna",  Tanks.Stinger,    7, 22, 190),
        ("Tarn",   Tanks.Lucipher,  24, 30, 200),
        ("Ашот",   Tanks.Triton,   -34, 40, 150),
        ("Rook",   Tanks.Zephyr,    40, 14, 240),
    ];

    private readonly List<VehicleController> _vehicles = [];

    private static GameManager Battle => GameManager.Instance!;
    private static GameGuiManager Gui => GameGuiManager.Instance!;
    private VehicleController Own => _vehicles[0];
    private VehicleController Enemy => _vehicles[_friends.Length];

    public override Node Build() => new("Stage");

    public override IEnumerator<Wait> Play()
    {
        GameConfig.startingList = List();
        Scenes.LoadOnTop(AppConstant.SceneGames[0]);
        yield return Wait.Seconds(0.1);
        foreach (var place in _friends) _vehicles.Add(AddVehicle(place, isFriend: true));
        foreach (var place in _enemies) _vehicles.Add(AddVehicle(place, isFriend: false));
        yield return Wait.Seconds(0.1);
        for (var i = 0; i < _vehicles.Count; i++) Join(_vehicles[i], i);
        GameConfig.Player = _player; // each vehicle has overwritten this static field
        var boosters = new BoosterManagerUUI(Own.TankId);
        boosters.SetBoosterToSlot(SlotId.slot01, BoosteruUI.CreateBooster(BoosterId.AmmoHE, Own.TankId));
        boosters.SetBoosterToSlot(SlotId.slot02, BoosteruUI.CreateBooster(BoosterId.Armor2, Own.TankId));
        boosters.SetBoosterToSlot(SlotId.slot04, BoosteruUI.CreateBooster(BoosterId.Fuel, Own.TankId));
        Battle.SetupMyTank(Own);
        Gui.gameHudController.fireBtnCtr?.SetupFireButtons();

        Gui.ShowWaitingForPlayers();
        Gui.ShowPanelTeamList();
        yield return Wait.Seconds(2);
        yield return Photograph("01-waiting");
        Gui.UpdateStartCountDown(7.3f);
        yield return Photograph("02-countdown");

        Battle.StartTheGame();
        yield return Wait.Seconds(0.6);
        yield return Photograph("03-start");
        yield return Wait.Seconds(3.6);
        Look(Enemy.Node.Position + new Vector3(14, 4, 0));
        yield return Wait.Seconds(1);
        yield return Photograph("04-fight");

        Look(Enemy.LockPosition);
        yield return Wait.Seconds(1.2);
        yield return Photograph("05-enemy-in-sight");
        Own.Fire(WeaponType.light);
        yield return Wait.Seconds(0.5);
        Own.StopFire();
        yield return Photograph("06-reloading");
        yield return Wait.Seconds(2.5);
        yield return Photograph("07-rockets-locked");
        Battle.HitTankByHP(Enemy.Node, 900, Own.Node);
        yield return Wait.Seconds(0.25);
        yield return Photograph("08-damage");
        Gui.gameHudController.SetRocketCapacity(0);
        yield return Wait.Seconds(0.1);
        yield return Photograph("09-no-rockets");

        Battle.ActivateMyShield();
        yield return Wait.Seconds(0.4);
        yield return Photograph("10-shield");
        yield return Wait.Seconds(1);
        Battle.HitTankByHP(Own.Node, 1100, _vehicles[^1].Node);
        yield return Wait.Seconds(0.1);
        yield return Photograph("11-hit-from-the-side");
        Own.StartBurnVehicle();
        yield return Wait.Seconds(1.5);
        yield return Photograph("12-burning");
        Own.StopBurnVehicle();
        Battle.HitTankByHP(Own.Node, Own.CurrentHP - 700, _vehicles[^1].Node);
        yield return Wait.Seconds(1.5);
        yield return Photograph("13-low-health");

        Battle.ActivateSniper();
        yield return Wait.Seconds(1);
        Look(Enemy.LockPosition);
        yield return Wait.Seconds(1);
        yield return Photograph("14-sniper");
        Battle.DeactivateSniper();
        PanelGameChat.Instance!.OnClickCommandsButton();
        ChatBoardManager.Instance!.AddLocalChatMessage(_vehicles[1].PlayerId, (int)PanelGameChat.MessagesEnum.Attack);
        ChatBoardManager.Instance.AddLocalChatMessage(_vehicles[3].PlayerId, (int)PanelGameChat.MessagesEnum.Affirmative);
        yield return Wait.Seconds(1);
        yield return Photograph("15-quick-chat");
        PanelGameChat.Instance.OnClickCommandsButton();
        Battle.ActivateWindowGameMenu();
        yield return Wait.Seconds(0.4);
        yield return Photograph("16-menu");
        Find<PanelOptionsuUI>().OnClickQuit();
        yield return Wait.Seconds(0.4);
        yield return Photograph("16-really-leave");
        Find<WindowConfirmQuitGame>().OnClickResumeButton();
        WindowManager.ShowWindowGameReconnect();
        yield return Wait.Seconds(0.4);
        yield return Photograph("17-reconnecting");
        WindowManager.HideWindowGameReconnect();
        WindowManager.ShowWindowOnDiconnect();
        yield return Wait.Seconds(0.4);
        yield return Photograph("18-connection-lost");
        WindowManager.HideWindowOnDiconnect();
        yield return Wait.Seconds(0.7);

        Battle.HitTankByHP(_vehicles[^1].Node, 99999, Own.Node);
        Battle.HitTankByHP(Own.Node, 99999, Enemy.Node);
        yield return Wait.Seconds(0.7);
        yield return Photograph("19-own-end");
        Gui.gameHudController.OnClickFollowTeammateButton();
        yield return Wait.Seconds(1.5);
        yield return Photograph("20-spectating");
        Gui.gameHudController.OnClickQuitButton();
        yield return Wait.Seconds(0.4);
        yield return Photograph("20-really-leave");
        Find<WindowConfirmQuitGame>().OnClickResumeButton();
        yield return Wait.Seconds(0.4);

        Gui.ShowResults(GameResultEnum.Victory, GameResultEnum.NA);
        yield return Wait.Seconds(0.5);
        yield return Photograph("21-victory");
        Gui.ShowResults(GameResultEnum.Defeat, GameResultEnum.NA);
        yield return Wait.Seconds(0.5);
        yield return Photograph("22-defeat");
        Gui.ShowResults(GameResultEnum.Draw, GameResultEnum.NA);
        yield return Wait.Seconds(0.5);
        yield return Photograph("23-draw");
        var stats = GameStats.Instance;
        foreach (var (player, damage) in new[] { (1, 2400), (3, 5180), (5, 4075), (7, 640), (11, 1830) })
            stats.PlayerHitEnemy(player, damage);
        foreach (var player in new[] { 1, 1, 3, 3, 5 }) stats.PlayerKilledEnemy(player);
        stats.GameIsOver(GameResultEnum.Victory, 512, 60);
        stats.IsMyPlayerStatsValid = true;
        stats.SetMyMedals();
        Battle.Node.Parent!.Destroy();
        Scenes.LoadOnTop(AppConstant.SceneGameResults);
        yield return Wait.Seconds(0.2);
        yield return Photograph("24-results");
    }

    private static readonly GCPlayer _player = new()
    {
        ID = 1,
        IsTeamA = true,
        NickName = _friends[0].Name,
        TankId = _friends[0].Model.GetTankID(),
    };

    /// <summary>Creates a starting list in which the players of both teams alternate, as in a battle room.</summary>
    private static StartingList List()
    {
        var records = new List<string>();
        foreach (var (friend, enemy) in _friends.Zip(_enemies))
        {
            records.Add(friend.Model.RecordOf(friend.Name));
            records.Add(enemy.Model.RecordOf(enemy.Name));
        }
        return new(records[0], [.. records]);
    }

    private static VehicleController AddVehicle((string Name, Tank Model, float X, float Z, float Heading) place, bool isFriend)
    {
        var at = new Vector3(_middle.X + place.X, 0, _middle.Y + place.Z);
        at.Y = Terrain.Active!.HeightAt(at) + (place.Model == Tanks.Raven || place.Model == Tanks.Lucipher ? 7 : 0.2f);
        var vehicle = place.Model.Make(at, place.Heading);
        vehicle.isMine = place.Name == _friends[0].Name;
        vehicle.isTeamA = isFriend;
        return vehicle;
    }

    private static void Join(VehicleController vehicle, int number)
    {
        var isFriend = number < _friends.Length;
        var place = number % _friends.Length;
        vehicle.NickName = (isFriend ? _friends : _enemies)[place].Name;
        vehicle.PlayerId = place * 2 + (isFriend ? 1 : 2);
        vehicle.Arm(rockets: new() { Capacity = 6 });
        Battle.OnTankJoinedTheGame(vehicle);
    }

    private static void Look(Vector3 at)
    {
        var camera = Battle.playerCamera!;
        var wanted = Rotations.ToAngles(Rotations.LookAlong(at - camera.Target!.Position, Vector3.UnitY));
        var now = camera.Node.Angles;
        camera.UpdateCameraPositionByAutoAim(wanted.Y - now.Y, now.X - wanted.X);
    }
}

/// <summary>Shows the battle screen with touch controls.</summary>
public sealed class BattleScreenByTouchScene : BattleScreenScene
{
    public override bool IsTouch => true;
}
