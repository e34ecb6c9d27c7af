using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ScopeTests
{
    [Fact]
    public void Scope_keeps_the_aim_and_restores_the_camera()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var playerCamera = battlefield.PlayerCamera;
        battlefield.BeginBattle(ownVehicle);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.Advance(1);
        var target = ownVehicle.Node.Position + new Vector3(30, 1, 90);
        foreach (var isSniper in new[] { true, false })
        {
            if (isSniper) ownVehicle.CameraMount.MoveToGuns();
            else ownVehicle.CameraMount.MoveAboveVehicle();
            if (isSniper) playerCamera.OpenSniperView(target);
            else playerCamera.CloseSniperView(target);
            battlefield.Advance(2);
            Assert.True(Rotations.DegreesBetween(playerCamera.Node.Forward, target - playerCamera.Node.Position) < 0.3f);
            Assert.Equal(isSniper ? 16 : 60, Scenes.MainCamera!.FieldOfView, 0.01f);
            Assert.Equal(isSniper ? 0.1f : 9, Vector3.Distance(playerCamera.Node.Position, ownVehicle.CameraTarget!.Position), 0.2f);
        }
    }

    [Theory]
    [InlineData(BoosterId.Empty, 0, 14.2f)]
    [InlineData(BoosterId.ViewRange5, 0, 6)]
    [InlineData(BoosterId.ViewRange1, 20, 8.2f)] // the booster has no effect, because the upgraded vehicle's own scope zooms in further
    public void Optics_boosters_never_reduce_the_zoom(BoosterId booster, int viewRangeLevel, float fieldOfView)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Gremlin);
        battlefield.BeginBattle(ownVehicle);
        battlefield.FollowWithCamera(ownVehicle);
        var tankId = Tanks.Gremlin.GetTankID();
        _ = new TankUpgrades(tankId) { ViewRangeLevel = viewRangeLevel };
        var boosters = new VehicleBoosters(tankId, UserSettings.Instance) { [SlotId.slot04] = new Booster(booster, tankId) };
        GameManager.UpdateManagersByMyTankSettings(boosters.ApplyBoosters(UserSettings.Instance.OwnedVehicles.GetSettings(tankId)));
        battlefield.PlayerCamera.OpenSniperView(ownVehicle.Node.Position + new Vector3(30, 1, 90));
        battlefield.Advance(2);
        Assert.Equal(fieldOfView, Scenes.MainCamera!.FieldOfView, 0.01f);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(60)]
    public void Mouse_sensitivity_in_the_scope_follows_the_zoom(float fieldOfView)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        LookThroughScope(battlefield);
        battlefield.PlayerCamera.SetSniperFieldOfView(fieldOfView);
        battlefield.Advance(2);
        Controls.IsPointerCaptured = true;
        var previousDirection = battlefield.PlayerCamera.Node.Forward;
        battlefield.MovePointer(new(100, 0));
        battlefield.Advance(Battlefield.StepSeconds);
        var expectedRatio = 15 / 60f; // degrees that the camera turns, divided by the field of view
        Assert.Equal(
            expectedRatio,
            Rotations.DegreesBetween(previousDirection, battlefield.PlayerCamera.Node.Forward) / Scenes.MainCamera!.FieldOfView,
            tolerance: 0.01f);
    }

    [Fact]
    public void Vehicle_fades_in_after_the_scope_but_its_wreck_appears_at_once()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = LookThroughScope(battlefield);
        battlefield.Battle.View.DeactivateSniper();
        battlefield.Advance(Battlefield.StepSeconds);
        Assert.InRange(ownVehicle.Models.Opacity, 0, 0.2f);
        battlefield.Advance(2);
        Assert.Equal(1, ownVehicle.Models.Opacity);
        battlefield.Battle.View.ActivateSniper();
        battlefield.Advance(1);
        ownVehicle.Explode();
        Assert.Equal(1, ownVehicle.Models.Opacity);
        battlefield.Advance(Battlefield.StepSeconds);
        Assert.True(
            Vector3.Distance(battlefield.PlayerCamera.Node.Position, ownVehicle.Node.Position) > 8, "The camera is inside the explosion.");
    }

    [Fact]
    public void Vehicle_hidden_before_using_the_scope_stays_hidden_afterwards()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = LookThroughScope(battlefield);
        battlefield.Battle.View.DeactivateSniper();
        Controls.IsPointerCaptured = true;
        for (var i = 0; i < 3; i++) battlefield.PlayerCamera.Zoom.MoveCloser();
        battlefield.MovePointer(new(0, 150)); // looking up lowers the camera into the vehicle
        battlefield.Advance(1);
        var bodyModel = ownVehicle.IntactModel!.Get<Model>()!;
        Assert.False(bodyModel.IsEnabled);
        battlefield.Battle.View.ActivateSniper();
        battlefield.Advance(1);
        battlefield.Battle.View.DeactivateSniper();
        battlefield.Advance(Battlefield.StepSeconds);
        Assert.False(bodyModel.IsEnabled);
    }

    [Fact]
    public void Hits_do_not_light_up_the_scope()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = LookThroughScope(battlefield);
        ownVehicle.Health.ForceField.Play();
        var lightNode = ownVehicle.Health.ForceField.Effect!.Child(0);
        Assert.Equal((true, false), (lightNode.IsLive, lightNode.Get<Model>()!.IsEnabled));
        var camera = Scenes.MainCamera!;
        Assert.True(camera.GlowFadeDistance / 2 > ownVehicle.LocalBounds.Max.Z, "Hits on the vehicle's front light up the scope.");
        battlefield.Battle.View.DeactivateSniper();
        Assert.True(lightNode.Get<Model>()!.IsEnabled);
        battlefield.Advance(1);
        // The player's own shots glow at full strength.
        Assert.InRange(camera.GlowFadeDistance, 0, Vector3.Distance(camera.Node.Position, ownVehicle.Node.Position) / 2);
    }

    [Fact]
    public void Impact_of_a_near_shell_stays_small_in_the_scope()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        LookThroughScope(battlefield);
        var camera = Scenes.MainCamera!;
        var halfViewHeight = 12 * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));
        Assert.InRange(GetLargestGlow(distance: 12) / halfViewHeight, 0.01f, 0.3f);
        battlefield.Battle.View.DeactivateSniper();
        battlefield.Advance(3);
        Assert.InRange(GetLargestGlow(distance: 30), 2, 4);

        float GetLargestGlow(float distance)
        {
            var position = camera.Node.Position + camera.Node.Forward * distance;
            ExplosionManager.Instance!.ShowHitEffect(ExplosionEnum.CartridgeHitSceneObject, position, Vector3.UnitY);
            List<Explosion> explosions = [];
            Scenes.Root.GetBelow(explosions);
            List<Emitter> emitters = [];
            explosions.Single(explosion => explosion.Node.Position == position).Node.GetBelow(emitters);
            return emitters.Max(static emitter => emitter.StartSize * emitter.Node.WorldScale.X);
        }
    }

    [Fact]
    public void Near_rocket_and_its_explosion_stay_small_in_the_scope()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        LookThroughScope(battlefield);
        var camera = Scenes.MainCamera!;
        var targetNode = new Node("Ahead");
        targetNode.Place(camera.Node.Position + camera.Node.Forward * 12, camera.Node.Rotation);
        var halfViewHeight = 12 * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));

        var rocket = PoolManager.Instance.GetPooledShell(ShellType.rocket)!;
        rocket.Setup(targetNode, speed: 100);
        List<Emitter> rocketEmitters = [];
        rocket.Node.GetBelow(rocketEmitters);
        Assert.InRange(rocketEmitters.Max(static emitter => emitter.StartSize * emitter.Node.WorldScale.X) / halfViewHeight, 0.01f, 0.22f);

        ExplosionManager.Instance!.ShowHitEffect(ExplosionEnum.CartridgeRocketHit, targetNode.Position, Vector3.UnitY);
        List<Light> lights = [];
        Scenes.Root.GetBelow(lights);
        Assert.InRange(lights.Single(static light => light.Node.IsLive).ScaledReach / halfViewHeight, 0.01f, 0.5f);
    }

    [Fact]
    public void Vehicle_under_rapid_fire_flashes_at_most_twice_per_second()
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(vehicle);
        var (flashCount, wasFlashing) = (0, false);
        for (var i = 0; i < 100; i++)
        {
            if (i % 10 == 0) vehicle.Health.ForceField.Play(); // five hits per second
            if (vehicle.Health.ForceField.Effect!.IsOn && !wasFlashing) flashCount++;
            wasFlashing = vehicle.Health.ForceField.Effect.IsOn;
            battlefield.Advance(0.02);
        }
        Assert.InRange(flashCount, 3, 4);
    }

    [Fact]
    public void Shield_under_rapid_fire_neither_flickers_nor_lights_up_the_scope()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = LookThroughScope(battlefield);
        var camera = Scenes.MainCamera!;
        var position = camera.Node.Position + camera.Node.Forward * 12;
        var shield = ownVehicle.EnergyShield.Bubble!.Get<ShieldController>()!;
        ownVehicle.EnergyShield.RaisedSeconds = 4;
        ownVehicle.EnergyShield.Raise();
        battlefield.Advance(1);
        var normalColor = shield.renderer!.OwnMaterial.Color;
        for (var i = 0; i < 100; i++)
        {
            if (i % 12 == 0) ownVehicle.EnergyShield.ShowHit(position); // four hits per second
            battlefield.Advance(0.02);
            Assert.NotEqual(normalColor, shield.renderer.OwnMaterial.Color);
        }
        List<Emitter> emitters = [];
        shield.HitEffect!.GetBelow(emitters);
        var halfViewHeight = 12 * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));
        Assert.InRange(emitters.Max(static emitter => emitter.StartSize * emitter.Node.WorldScale.X) / halfViewHeight, 0.01f, 0.3f);
    }

    [Fact]
    public void Jets_and_fire_of_the_players_vehicle_are_hidden_in_the_scope()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        var ownVehicle = LookThroughScope(battlefield, Tanks.Gadfly);
        ownVehicle.EngineFire.Start();
        battlefield.Advance(0.1);
        Assert.Empty(GetVisibleEffects());
        battlefield.Battle.View.DeactivateSniper();
        battlefield.Advance(0.1);
        Assert.Equal([ParticleShape.Fire, ParticleShape.Glow], GetVisibleEffects());

        IEnumerable<ParticleShape> GetVisibleEffects()
        {
            var emitters = new List<Emitter>();
            ownVehicle.Node.GetBelow(emitters);
            var forms = emitters.Where(static emitter => emitter.IsPlaying).Select(static emitter => emitter.Shape);
            return forms.Where(static form => form is ParticleShape.Fire or ParticleShape.Glow).Distinct().Order();
        }
    }

    private static VehicleController LookThroughScope(Battlefield battlefield, Tank? vehicleModel = null)
    {
        var ownVehicle = battlefield.AddVehicle(vehicleModel ?? Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.Battle.View.ActivateSniper();
        battlefield.Advance(1);
        return ownVehicle;
    }
}
