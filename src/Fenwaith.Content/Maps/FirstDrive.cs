namespace Fenwaith.Content;

/// <summary>Puts the player's vehicle on the map, and some enemies to shoot at, for as long as no battle brings them there.</summary>
public sealed class FirstDrive : Component
{
    private const float FreeRadius = 7, SearchStep = 6, LevelGround = 0.98f;

    // Beside the lines of the ground's grid: seen from right above one, the edge of a colour looks like a crack.
    private static readonly Vector2 _start = Land.Middle + new Vector2(Ground.CellSize * 0.6f, 0);

    private static readonly Tank[] _targets = [Tanks.Reaper, Tanks.Bertha, Tanks.Reaper, Tanks.Trident, Tanks.Bertha];

    private VehicleController? _own;

    public required PlayerCamera Camera { get; init; }

    public override void Started()
    {
        Camera.Node.Place(FreePlace(_start) + new Vector3(0, 3.5f, -9), Quaternion.Identity);
        Begin(BringAll());
    }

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
        yield return Wait.Frames(1);
        var own = _own = Bring(Chosen(), _start, isMine: true);
        yield return Wait.Frames(1); // it has started by then
        Arm(own);
        GameManager.Instance?.StartTheGame();
        Camera.SetRotationByTank(own.Node);
        Camera.SetTarget(own.CameraTarget);
        SystemUtils.LockCursor();
        for (var i = 0; i < _targets.Length; i++)
        {
            var target = Bring(_targets[i], Land.Middle + new Vector2((i - 2) * 26, 70 + i % 2 * 30), isMine: false);
            yield return Wait.Frames(1);
            Arm(target);
        }
    }

    private static Tank Chosen()
    {
        var wanted = ConvertUtils.StringToInt(App.Option("vehicle"));
        if (wanted == 0) wanted = UserSettings.Instance.SelectedTankId;
        else if (!TankManager.Instance.IsTankIdValid(wanted)) Log.Error($"There is no vehicle {wanted}; the first one of the catalogue drives instead.");
        return TankManager.Instance.GetTank(wanted);
    }

    private static VehicleController Bring(Tank model, Vector2 near, bool isMine)
    {
        var vehicle = Library.Find<Template>(model.TemplatePath)!.Make(FreePlace(near), Quaternion.Identity).Get<VehicleController>()!;
        vehicle.isMine = vehicle.isTeamA = isMine;
        return vehicle;
    }

    private static void Arm(VehicleController vehicle)
    {
        var weapon = TankManager.Instance.GetDefaultPrimaryWeapon(vehicle.TankId);
        vehicle.SetupSettings(vehicle.TankId, weapon, vehicle.isMine, TankManager.Instance.GetCurrentTankSettingsById(vehicle.TankId), WeaponManager.Instance.GetCurrentWeaponSettingsById(weapon, is_rocket: false), new(), isAI: false);
        GameManager.Instance?.AddTankToPools(vehicle);
    }

    /// <summary>The nearest level place without rocks.</summary>
    private static Vector3 FreePlace(Vector2 wanted)
    {
        List<Collider> near = [];
        for (var ring = 0; ring < 30; ring++)
            for (var turn = 0; turn < Math.Max(ring * 6, 1); turn++)
            {
                var (sine, cosine) = MathF.SinCos(MathF.Tau * turn / Math.Max(ring * 6, 1));
                var place = new Vector3(wanted.X + sine * ring * SearchStep, 0, wanted.Y + cosine * ring * SearchStep);
                if (Terrain.Active is not { } ground || ground.NormalAt(place).Y < LevelGround) continue;
                place.Y = ground.HeightAt(place);
                near.Clear();
                Rays.Around(place + Vector3.UnitY * FreeRadius, FreeRadius - 1, Layers.Usual, near);
                if (near.Count == 0) return place;
            }
        return new(wanted.X, Terrain.Active?.HeightAt(new(wanted.X, 0, wanted.Y)) ?? 0, wanted.Y);
    }
}
