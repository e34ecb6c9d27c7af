namespace Fenwaith.Content;

/// <summary>Puts the player's vehicle on the map, for as long as no battle brings it there.</summary>
public sealed class FirstDrive : Component
{
    private const float FreeRadius = 7, SearchStep = 6, LevelGround = 0.98f;

    public required PlayerCamera Camera { get; init; }

    public override void Started()
    {
        var wanted = ConvertUtils.StringToInt(App.Option("vehicle"));
        if (wanted == 0) wanted = UserSettings.Instance.SelectedTankId;
        else if (!TankManager.Instance.IsTankIdValid(wanted)) Log.Error($"There is no vehicle {wanted}; the first one of the catalogue drives instead.");
        var model = TankManager.Instance.GetTank(wanted);
        if (Library.Find<Template>(model.TemplatePath)?.Make(FreePlace(), Quaternion.Identity).Get<VehicleController>() is not { } vehicle) return;
        vehicle.isMine = vehicle.isTeamA = true;
        Begin(TakeTheWheel(vehicle));
    }

    public override void Frame()
    {
        if (Controls.WentDown(Key.Escape)) SystemUtils.UnlockCursor();
        else if (Controls.PointerWentDown()) SystemUtils.LockCursor();
    }

    private IEnumerator<Wait> TakeTheWheel(VehicleController vehicle)
    {
        yield return Wait.Frames(1); // the vehicle has started by then
        GameManager.Instance?.AddTankToPools(vehicle);
        GameManager.Instance?.StartTheGame();
        Camera.SetRotationByTank(vehicle.Node);
        Camera.SetTarget(vehicle.CameraTarget);
        SystemUtils.LockCursor();
    }

    /// <summary>The level place without rocks that is nearest to the middle.</summary>
    private static Vector3 FreePlace()
    {
        List<Collider> near = [];
        for (var ring = 0; ring < 30; ring++)
            for (var turn = 0; turn < Math.Max(ring * 6, 1); turn++)
            {
                var (sine, cosine) = MathF.SinCos(MathF.Tau * turn / Math.Max(ring * 6, 1));
                var place = new Vector3(Land.Middle.X + sine * ring * SearchStep, 0, Land.Middle.Y + cosine * ring * SearchStep);
                if (Terrain.Active is not { } ground || ground.NormalAt(place).Y < LevelGround) continue;
                place.Y = ground.HeightAt(place);
                near.Clear();
                Rays.Around(place + Vector3.UnitY * FreeRadius, FreeRadius - 1, Layers.Usual, near);
                if (near.Count == 0) return place;
            }
        return new(Land.Middle.X, Terrain.Active?.HeightAt(new(Land.Middle.X, 0, Land.Middle.Y)) ?? 0, Land.Middle.Y);
    }
}
