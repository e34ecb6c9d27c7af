using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ScopeTests
{
    [Fact]
    public void Scope_keeps_the_aim_and_restores_the_camera()
    {
        using var field = new Battlefield(hasView: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var view = field.PlayerView;
        field.Begin(own);
        field.FollowWithCamera(own);
        field.Advance(1);
        var target = own.Node.Position + new Vector3(30, 1, 90);
        foreach (var isSniper in new[] { true, false })
        {
            if (isSniper) own.SetCameraTargetToGunPositionY();
            else own.SetCameraTargetToOriginalPosition();
            if (isSniper) view.ActivateSniperCamera(target);
            else view.DeactivateSniperCamera(target);
            field.Advance(2);
            Assert.True(Rotations.DegreesBetween(view.Node.Forward, target - view.Node.Position) < 0.3f);
            Assert.Equal(isSniper ? 16 : 60, Scenes.MainCamera!.FieldOfView, 0.01f);
            Assert.Equal(isSniper ? 0.1f : 9, Vector3.Distance(view.Node.Position, own.CameraTarget!.Position), 0.2f);
        }
    }

    [Theory]
    [InlineData(BoosterId.Empty, 0, 14.2f)]
    [InlineData(BoosterId.ViewRange5, 0, 6)]
    [InlineData(BoosterId.ViewRange1, 20, 8.2f)] // the upgraded vehicle's own scope is better
    public void Optics_boosters_never_reduce_the_zoom(BoosterId optics, int level, float degrees)
    {
        using var field = new Battlefield(hasView: true);
        var own = field.AddVehicle(Tanks.Gremlin);
        field.Begin(own);
        field.FollowWithCamera(own);
        var id = Tanks.Gremlin.GetTankID();
        _ = new TankUpgrades(id) { ViewRangeLevel = level };
        var boosters = new BoosterManagerUUI(id) { Slot4Booster = BoosteruUI.CreateBooster(optics, id) };
        GameManager.UpdateManagersByMyTankSettings(boosters.ApplyBoosters(TankManager.Instance.GetCurrentTankSettingsById(id)));
        field.PlayerView.ActivateSniperCamera(own.Node.Position + new Vector3(30, 1, 90));
        field.Advance(2);
        Assert.Equal(degrees, Scenes.MainCamera!.FieldOfView, 0.01f);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(60)]
    public void Mouse_sensitivity_in_the_scope_follows_the_zoom(float zoom)
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        LookThroughScope(field);
        field.PlayerView.SetSniperFieldOfView(zoom);
        field.Advance(2);
        Controls.IsPointerCaptured = true;
        var before = field.PlayerView.Node.Forward;
        field.TurnPointer(new(100, 0));
        field.Advance(Battlefield.Step);
        var usual = 15 / 60f; // degrees that the camera turns, divided by the field of view
        Assert.Equal(
            usual,
            Rotations.DegreesBetween(before, field.PlayerView.Node.Forward) / Scenes.MainCamera!.FieldOfView,
            tolerance: 0.01f);
    }

    [Fact]
    public void Vehicle_fades_in_after_the_scope_but_its_wreck_appears_at_once()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = LookThroughScope(field);
        field.Battle.DeactivateSniper();
        field.Advance(Battlefield.Step);
        Assert.InRange(own.Opacity, 0, 0.2f);
        field.Advance(2);
        Assert.Equal(1, own.Opacity);
        field.Battle.ActivateSniper();
        field.Advance(1);
        own.DestroyTank();
        Assert.Equal(1, own.Opacity);
        field.Advance(Battlefield.Step);
        Assert.True(
            Vector3.Distance(field.PlayerView.Node.Position, own.Node.Position) > 8, "The camera is inside the explosion.");
    }

    [Fact]
    public void Vehicle_hidden_before_using_the_scope_stays_hidden_afterwards()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = LookThroughScope(field);
        field.Battle.DeactivateSniper();
        Controls.IsPointerCaptured = true;
        for (var step = 0; step < 3; step++) field.PlayerView.ZoomIn();
        field.TurnPointer(new(0, 150)); // looking up lowers the camera into the vehicle
        field.Advance(1);
        var body = own.lod0_tank!.Get<Model>()!;
        Assert.False(body.IsEnabled);
        field.Battle.ActivateSniper();
        field.Advance(1);
        field.Battle.DeactivateSniper();
        field.Advance(Battlefield.Step);
        Assert.False(body.IsEnabled);
    }

    [Fact]
    public void Hits_do_not_light_up_the_scope()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = LookThroughScope(field);
        own.ActivateForceField();
        var light = own.forceField!.Child(0);
        Assert.Equal((true, false), (light.IsLive, light.Get<Model>()!.IsEnabled));
        var eye = Scenes.MainCamera!;
        Assert.True(eye.GlowFadeDistance / 2 > own.Extent.High.Z, "Hits on the vehicle's front light up the scope.");
        field.Battle.DeactivateSniper();
        Assert.True(light.Get<Model>()!.IsEnabled);
        field.Advance(1);
        // The player's own shots glow at full strength.
        Assert.InRange(eye.GlowFadeDistance, 0, Vector3.Distance(eye.Node.Position, own.Node.Position) / 2);
    }

    [Fact]
    public void Impact_of_a_near_shell_stays_small_in_the_scope()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        LookThroughScope(field);
        var eye = Scenes.MainCamera!;
        var half = 12 * MathF.Tan(float.DegreesToRadians(eye.FieldOfView / 2));
        Assert.InRange(LargestLight(metres: 12) / half, 0.01f, 0.3f);
        field.Battle.DeactivateSniper();
        field.Advance(3);
        Assert.InRange(LargestLight(metres: 30), 2, 4);

        float LargestLight(float metres)
        {
            var place = eye.Node.Position + eye.Node.Forward * metres;
            ExplosionManager.Instance!.CreatePooledExplosion(ExplosionEnum.CartridgeHitSceneObject, place, Vector3.UnitY);
            List<Explosion> hits = [];
            Scenes.Root.GetBelow(hits);
            List<Emitter> lights = [];
            hits.Single(hit => hit.Node.Position == place).Node.GetBelow(lights);
            return lights.Max(static light => light.StartSize * light.Node.WorldScale.X);
        }
    }

    [Fact]
    public void Near_rocket_and_its_explosion_stay_small_in_the_scope()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        LookThroughScope(field);
        var eye = Scenes.MainCamera!;
        var ahead = new Node("Ahead");
        ahead.Place(eye.Node.Position + eye.Node.Forward * 12, eye.Node.Rotation);
        var half = 12 * MathF.Tan(float.DegreesToRadians(eye.FieldOfView / 2));

        var rocket = PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        rocket.Setup(ahead, speed: 100);
        List<Emitter> seen = [];
        rocket.Node.GetBelow(seen);
        Assert.InRange(seen.Max(static part => part.StartSize * part.Node.WorldScale.X) / half, 0.01f, 0.22f);

        ExplosionManager.Instance!.CreatePooledExplosion(ExplosionEnum.CartridgeRocketHit, ahead.Position, Vector3.UnitY);
        List<Light> lights = [];
        Scenes.Root.GetBelow(lights);
        Assert.InRange(lights.Single(static light => light.Node.IsLive).ScaledReach / half, 0.01f, 0.5f);
    }

    [Fact]
    public void Vehicle_under_rapid_fire_flashes_at_most_twice_per_second()
    {
        using var field = new Battlefield();
        var vehicle = field.AddVehicle(Tanks.Mosquito);
        field.Begin(vehicle);
        var (flashes, wasOn) = (0, false);
        for (var i = 0; i < 100; i++)
        {
            if (i % 10 == 0) vehicle.ActivateForceField(); // five hits per second
            if (vehicle.forceField!.IsOn && !wasOn) flashes++;
            wasOn = vehicle.forceField.IsOn;
            field.Advance(0.02);
        }
        Assert.InRange(flashes, 3, 4);
    }

    [Fact]
    public void Shield_under_rapid_fire_neither_flickers_nor_lights_up_the_scope()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = LookThroughScope(field);
        var eye = Scenes.MainCamera!;
        var place = eye.Node.Position + eye.Node.Forward * 12;
        var shield = own.Shield!.Get<ShieldController>()!;
        own.ShieldTimeInSec = 4;
        own.ActivateShield();
        field.Advance(1);
        var usual = shield.renderer!.OwnMaterial.Color;
        for (var i = 0; i < 100; i++)
        {
            if (i % 12 == 0) own.HitShield(place); // four hits per second
            field.Advance(0.02);
            Assert.NotEqual(usual, shield.renderer.OwnMaterial.Color);
        }
        List<Emitter> lights = [];
        shield.HitEffect!.GetBelow(lights);
        var half = 12 * MathF.Tan(float.DegreesToRadians(eye.FieldOfView / 2));
        Assert.InRange(lights.Max(static light => light.StartSize * light.Node.WorldScale.X) / half, 0.01f, 0.3f);
    }

    [Fact]
    public void Jets_and_fire_of_the_players_vehicle_are_hidden_in_the_scope()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        var own = LookThroughScope(field, Tanks.Gadfly);
        own.StartBurnVehicle();
        field.Advance(0.1);
        Assert.Empty(Seen());
        field.Battle.DeactivateSniper();
        field.Advance(0.1);
        Assert.Equal([ParticleForm.Fire, ParticleForm.Glow], Seen());

        IEnumerable<ParticleForm> Seen()
        {
            var emitters = new List<Emitter>();
            own.Node.GetBelow(emitters);
            var forms = emitters.Where(static emitter => emitter.IsPlaying).Select(static emitter => emitter.Shape);
            return forms.Where(static form => form is ParticleForm.Fire or ParticleForm.Glow).Distinct().Order();
        }
    }

    private static VehicleController LookThroughScope(Battlefield field, Tank? model = null)
    {
        var own = field.AddVehicle(model ?? Tanks.Mosquito);
        field.Begin(own);
        field.Battle.SetupMyTank(own);
        field.FollowWithCamera(own);
        field.Battle.ActivateSniper();
        field.Advance(1);
        return own;
    }
}
