namespace Fenwaith.Content;

/// <summary>Two sides of six at their starting places: the player and eleven bots, for as long as no room brings them there.</summary>
public sealed class FirstDrive : Component
{
    private const int PlayersASide = 6;

    private static readonly Tank[] _bots = [Tanks.Reaper, Tanks.Bertha, Tanks.Gremlin, Tanks.Mosquito, Tanks.Gadfly];

    private VehicleController? _own;

    public required PlayerCamera Camera { get; init; }

    public override void Started() => Begin(BringAll());

    public override void Frame()
    {
        if (Controls.WentDown(Key.Escape)) SystemUtils.UnlockCursor();
        if (Controls.PointerWentDown())
        {
            if (Controls.IsPointerCaptured) _own?.Fire();
            else SystemUtils.LockCursor();
        }
        if (Controls.PointerWentUp()) _own?.StopFire();
    }

    /// <summary>One in a frame: the map is seen before all of them are made.</summary>
    private IEnumerator<Wait> BringAll()
    {
        StartPositions.Instance?.Setup(Dice.Whole(0, 2));
        var own = _own = Bring(Chosen(), isTeamA: true, place: 1, isMine: true);
        Camera.SetRotationByTank(own.Node);
        Camera.SetTarget(own.CameraTarget);
        List<VehicleController> all = [own];
        for (var i = 1; i < 2 * PlayersASide; i++)
        {
            yield return Wait.Frames(1);
            all.Add(Bring(_bots[i % _bots.Length], isTeamA: i % 2 == 0, place: 1 + i / 2, isMine: false));
        }
        yield return Wait.Frames(1); // the last one has started by then
        foreach (var vehicle in all) Arm(vehicle);
        AIManager.Instance?.RefreshTankList(all);
        GameManager.Instance?.StartTheGame();
        AIManager.Instance?.StartPlayers();
        SystemUtils.LockCursor();
    }

    private static Tank Chosen()
    {
        var wanted = ConvertUtils.StringToInt(App.Option("vehicle"));
        if (wanted == 0) wanted = UserSettings.Instance.SelectedTankId;
        else if (!TankManager.Instance.IsTankIdValid(wanted)) Log.Error($"There is no vehicle {wanted}; the first one of the catalogue drives instead.");
        return TankManager.Instance.GetTank(wanted);
    }

    private static VehicleController Bring(Tank model, bool isTeamA, int place, bool isMine)
    {
        var start = StartPositions.Instance?.GetPositionForPlayer(isTeamA, place);
        var vehicle = Library.Find<Template>(model.TemplatePath)!.Make(start?.Position ?? default, start?.Rotation ?? Quaternion.Identity).Get<VehicleController>()!;
        (vehicle.isMine, vehicle.isTeamA) = (isMine, isTeamA);
        return vehicle;
    }

    private static void Arm(VehicleController vehicle)
    {
        var weapon = TankManager.Instance.GetDefaultPrimaryWeapon(vehicle.TankId);
        vehicle.SetupSettings(vehicle.TankId, weapon, vehicle.isMine, TankManager.Instance.GetCurrentTankSettingsById(vehicle.TankId), WeaponManager.Instance.GetCurrentWeaponSettingsById(weapon, is_rocket: false), new(), isAI: !vehicle.isMine);
        GameManager.Instance?.AddTankToPools(vehicle);
    }
}
