using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class MiniMapTests
{
    [Theory]
    [InlineData(BoosterId.Empty)]
    [InlineData(BoosterId.ViewRange5)]
    public void View_cone_on_the_map_matches_the_field_of_view_and_view_distance(BoosterId optics)
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        Scenes.Root.Add(new Node("Sight") { new TankLodSpotManager() });
        var own = field.AddVehicle(Tanks.Gremlin);
        var enemy = field.AddVehicle(Tanks.Mosquito, z: 200, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        field.Battle.SetupMyTank(own);
        var map = HudMiniMap.Instance!;
        map.RefreshTankList();
        TankLodSpotManager.Instance!.RefreshTankList();
        var id = own.TankId;
        var boosters = new BoosterManagerUUI(id) { Slot4Booster = BoosteruUI.CreateBooster(optics, id) };
        GameManager.UpdateManagersByMyTankSettings(boosters.ApplyBoosters(TankManager.Instance.GetCurrentTankSettingsById(id)));
        var slices = new List<Slice>();
        map.miniMapSprite.GetBelow(slices);
        var slice = Assert.Single(slices);
        foreach (var isSniper in new[] { false, true })
        {
            if (isSniper) field.Battle.ActivateSniper();
            field.Advance(2);
            var eye = Scenes.MainCamera!;
            var (left, right) =
                (eye.RayThrough(new(0, Screen.Height / 2f)), eye.RayThrough(new(Screen.Width, Screen.Height / 2f)));
            Assert.Equal(Rotations.DegreesBetween(left.Direction, right.Direction), slice.AngleDegrees, tolerance: 0.1f);
        }
        for (var metres = 200; metres < 500; metres += 15)
        {
            enemy.Node.Position = own.Node.Position + new Vector3(0, 0, metres);
            field.Advance(0.1);
            var onMap = Vector3.Distance(map.ToMap(own.Node.Position), map.ToMap(enemy.Node.Position));
            Assert.Equal(enemy.IsSpotted, onMap < slice.Node.Area.Size.Y / 2);
        }
    }
}
