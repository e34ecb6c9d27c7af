using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the battle screen in each of its states, during a battle in which no vehicle moves.</summary>
public class BattleScreenScene : VisualScene
{
    private static readonly Vector2 _centre = new(256, 190);

    /// <summary>
    /// The vehicles of the player's team, with positions in metres relative to the centre of the battle. The enemies come from the north.
    /// </summary>
    private static readonly (string Name, Tank Tank, float X, float Z, float Heading)[] _friends =
    [
        ("You",                  Tanks.Trident,   0, -36,   0),
        ("Kestrel",              Tanks.Seth,    -13, -22,  10),
        ("Mira",                 Tanks.Raven,    15, -18, -10),
        ("Дозор",                Tanks.Gecko,    22, -38, -20),
        ("Halcyon_of_the_North", Tanks.Shadow,  -24, -34,  15),
        ("Wren",                 Tanks.Hornet,    9, -52,   0),
    ];

    private static readonly (string Name, Tank Tank, float X, float Z, float Heading)[] _enemies =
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
    private VehicleController OwnVehicle => _vehicles[0];
    private VehicleController EnemyVehicle => _vehicles[_friends.Length];

    public override Node Build() => new("Stage");

    public override IEnumerator<Wait> Play()
    {
        GameConfig.startingList = CreateStartingList();
        Scenes.LoadOnTop(AppConstant.SceneGames[0]);
        yield return Wait.ForSeconds(0.1);
        foreach (var placement in _friends) _vehicles.Add(AddVehicle(placement, isFriend: true));
        foreach (var placement in _enemies) _vehicles.Add(AddVehicle(placement, isFriend: false));
        yield return Wait.ForSeconds(0.1);
        for (var i = 0; i < _vehicles.Count; i++) JoinBattle(_vehicles[i], i);
        GameConfig.Player = _player; // each vehicle that joined has overwritten this static field
        var boosters = new VehicleBoosters(OwnVehicle.TankId, UserSettings.Instance);
        boosters[SlotId.slot01] = new Booster(BoosterId.AmmoHE, OwnVehicle.TankId);
        boosters[SlotId.slot02] = new Booster(BoosterId.Armor2, OwnVehicle.TankId);
        boosters[SlotId.slot04] = new Booster(BoosterId.Fuel, OwnVehicle.TankId);
        Battle.PlayerControls.Setup(OwnVehicle);
        Gui.ControlPanel.fireBtnCtr.HideUnneededButtons();

        Gui.WaitingPanel.Show();
        Gui.WaitingPanel.ShowTeams();
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("01-waiting");
        Gui.WaitingPanel.CountDown(7.3f);
        yield return TakeScreenshot("02-countdown");

        Battle.StartTheGame();
        yield return Wait.ForSeconds(0.6);
        yield return TakeScreenshot("03-start");
        yield return Wait.ForSeconds(3.6);
        LookAt(EnemyVehicle.Node.Position + new Vector3(14, 4, 0));
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("04-fight");

        LookAt(EnemyVehicle.LockPosition);
        yield return Wait.ForSeconds(1.2);
        yield return TakeScreenshot("05-enemy-in-sight");
        OwnVehicle.Weapons.Fire(WeaponType.light);
        yield return Wait.ForSeconds(0.5);
        OwnVehicle.Weapons.StopFire();
        yield return TakeScreenshot("06-reloading");
        yield return Wait.ForSeconds(2.5);
        yield return TakeScreenshot("07-rockets-locked");
        Battle.Damage.Hit(EnemyVehicle.Node, 900, OwnVehicle.Node);
        yield return Wait.ForSeconds(0.25);
        yield return TakeScreenshot("08-damage");
        Gui.ControlPanel.Rockets.Show(0);
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("09-no-rockets");

        Battle.Vehicles.Own?.ActivateMyShield();
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("10-shield");
        yield return Wait.ForSeconds(1);
        Battle.Damage.Hit(OwnVehicle.Node, 1100, _vehicles[^1].Node);
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("11-hit-from-the-side");
        OwnVehicle.EngineFire.Start();
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("12-burning");
        OwnVehicle.EngineFire.OnEndReported();
        Battle.Damage.Hit(OwnVehicle.Node, OwnVehicle.CurrentHP - 700, _vehicles[^1].Node);
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("13-low-health");

        Battle.View.ActivateSniper();
        yield return Wait.ForSeconds(1);
        LookAt(EnemyVehicle.LockPosition);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("14-sniper");
        Battle.View.DeactivateSniper();
        PanelGameChat.Instance!.OnClickCommandsButton();
        ChatBoardManager.Instance!.AddChatMessage(_vehicles[1].PlayerId, (int)PanelGameChat.MessagesEnum.Attack);
        ChatBoardManager.Instance.AddChatMessage(_vehicles[3].PlayerId, (int)PanelGameChat.MessagesEnum.Affirmative);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("15-quick-chat");
        PanelGameChat.Instance.OnClickCommandsButton();
        Battle.PlayerControls.OpenMenu();
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("16-menu");
        FindComponent<PanelOptionsuUI>().OnClickQuit();
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("16-really-leave");
        FindComponent<WindowConfirmQuitGame>().OnClickResumeButton();
        WindowManager.ShowWindowGameReconnect();
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("17-reconnecting");
        WindowManager.HideWindowGameReconnect();
        WindowManager.ShowWindowOnDiconnect();
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("18-connection-lost");
        WindowManager.HideWindowOnDiconnect();
        yield return Wait.ForSeconds(0.7);

        Battle.Damage.Hit(_vehicles[^1].Node, 99999, OwnVehicle.Node);
        Battle.Damage.Hit(OwnVehicle.Node, 99999, EnemyVehicle.Node);
        yield return Wait.ForSeconds(0.7);
        yield return TakeScreenshot("19-own-end");
        Gui.ControlPanel.OnClickFollowTeammateButton();
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("20-spectating");
        Gui.ControlPanel.OnClickQuitButton();
        yield return Wait.ForSeconds(0.4);
        yield return TakeScreenshot("20-really-leave");
        FindComponent<WindowConfirmQuitGame>().OnClickResumeButton();
        yield return Wait.ForSeconds(0.4);

        Gui.ShowResult(GameResultEnum.Victory, isDecidedByObjective: false);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("21-victory");
        Gui.ShowResult(GameResultEnum.Defeat, isDecidedByObjective: false);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("22-defeat");
        Gui.ShowResult(GameResultEnum.Draw, isDecidedByObjective: false);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("23-draw");
        var stats = GameStats.Instance;
        foreach (var (player, damage) in new[] { (1, 2400), (3, 5180), (5, 4075), (7, 640), (11, 1830) })
            stats.PlayerHitEnemy(player, damage);
        foreach (var player in new[] { 1, 1, 3, 3, 5 }) stats.GetPlayerStats(player).Kills++;
        stats.GameIsOver(GameResultEnum.Victory, 512, 60);
        stats.IsMyPlayerStatsValid = true;
        new BattleMedals(stats).Award();
        Battle.Node.Parent!.Destroy();
        Scenes.LoadOnTop(AppConstant.SceneGameResults);
        yield return Wait.ForSeconds(0.2);
        yield return TakeScreenshot("24-results");
    }

    private static readonly GCPlayer _player = new()
    {
        ID = 1,
        IsTeamA = true,
        NickName = _friends[0].Name,
        TankId = _friends[0].Tank.GetTankID(),
    };

    /// <summary>Creates a starting list in which the players of both teams alternate, as in a battle room.</summary>
    private static StartingList CreateStartingList()
    {
        var records = new List<string>();
        foreach (var (friend, enemy) in _friends.Zip(_enemies))
        {
            records.Add(friend.Tank.CreatePlayerRecord(friend.Name));
            records.Add(enemy.Tank.CreatePlayerRecord(enemy.Name));
        }
        return new(records[0], [.. records]);
    }

    private static VehicleController AddVehicle((string Name, Tank Tank, float X, float Z, float Heading) placement, bool isFriend)
    {
        var position = new Vector3(_centre.X + placement.X, 0, _centre.Y + placement.Z);
        position.Y = Terrain.Active!.HeightAt(position) + (placement.Tank == Tanks.Raven || placement.Tank == Tanks.Lucipher ? 7 : 0.2f);
        var vehicle = placement.Tank.CreateVehicle(position, placement.Heading);
        vehicle.isMine = placement.Name == _friends[0].Name;
        vehicle.isTeamA = isFriend;
        return vehicle;
    }

    private static void JoinBattle(VehicleController vehicle, int vehicleIndex)
    {
        var isFriend = vehicleIndex < _friends.Length;
        var placement = vehicleIndex % _friends.Length;
        vehicle.NickName = (isFriend ? _friends : _enemies)[placement].Name;
        vehicle.PlayerId = placement * 2 + (isFriend ? 1 : 2);
        vehicle.AddWeapons(rockets: new() { Capacity = 6 });
        Battle.OnTankJoinedTheGame(vehicle);
    }

    private static void LookAt(Vector3 target)
    {
        var camera = Battle.playerCamera!;
        var targetAngles = Rotations.ToAngles(Rotations.LookAlong(target - camera.Target!.Position, Vector3.UnitY));
        var currentAngles = camera.Node.Angles;
        camera.UpdateCameraPositionByAutoAim(targetAngles.Y - currentAngles.Y, currentAngles.X - targetAngles.X);
    }
}

/// <summary>Shows the battle screen with touch controls.</summary>
public sealed class BattleScreenByTouchScene : BattleScreenScene
{
    public override bool HasTouchControls => true;
}
