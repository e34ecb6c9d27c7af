using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class MiniMapTests
{
    [Theory]
    [InlineData(BoosterId.Empty)]
    [InlineData(BoosterId.ViewRange5)]
    public void View_cone_on_the_map_matches_the_field_of_view_and_view_distance(BoosterId booster)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        Scenes.Root.Add(new Node("Sight") { new TankLodSpotManager() });
        var ownVehicle = battlefield.AddVehicle(Tanks.Gremlin);
        var enemy = battlefield.AddVehicle(Tanks.Mosquito, z: 200, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        var map = HudMiniMap.Instance!;
        map.RecreateIcons();
        TankLodSpotManager.Instance!.RefreshVehicles();
        var tankId = ownVehicle.TankId;
        var boosters = new VehicleBoosters(tankId, UserSettings.Instance) { [SlotId.slot04] = new Booster(booster, tankId) };
        GameManager.UpdateManagersByMyTankSettings(boosters.ApplyBoosters(UserSettings.Instance.OwnedVehicles.GetSettings(tankId)));
        var viewCones = new List<CircleSector>();
        map.MapImage.GetBelow(viewCones);
        var viewCone = Assert.Single(viewCones);
        foreach (var isSniper in new[] { false, true })
        {
            if (isSniper) battlefield.Battle.View.ActivateSniper();
            battlefield.Advance(2);
            var camera = Scenes.MainCamera!;
            var (leftRay, rightRay) =
                (camera.GetRayThrough(new(0, Screen.Height / 2f)), camera.GetRayThrough(new(Screen.Width, Screen.Height / 2f)));
            Assert.Equal(Rotations.DegreesBetween(leftRay.Direction, rightRay.Direction), viewCone.AngleDegrees, tolerance: 0.1f);
        }
        for (var distance = 200; distance < 500; distance += 15)
        {
            enemy.Node.Position = ownVehicle.Node.Position + new Vector3(0, 0, distance);
            battlefield.Advance(0.1);
            var mapDistance = Vector3.Distance(map.ToMapPosition(ownVehicle.Node.Position), map.ToMapPosition(enemy.Node.Position));
            Assert.Equal(enemy.IsSpotted, mapDistance < viewCone.Node.Area.Size.Y / 2);
        }
    }
}
