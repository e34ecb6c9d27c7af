using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Only one vehicle at a time shows its name: the one that the player is looking at.</summary>
public sealed class VehicleNameTests : IDisposable
{
    private const float VehicleDistance = 100;

    private readonly Battlefield _battlefield = new(hasPlayerCamera: true, hasScreen: true);
    private readonly VehicleController _ownVehicle, _friend, _enemy, _otherEnemy;

    public VehicleNameTests()
    {
        _ownVehicle = _battlefield.AddVehicle(Tanks.Mosquito);
        _friend = _battlefield.AddVehicle(Tanks.Mosquito, x: 520, isMine: false);
        _enemy = _battlefield.AddVehicle(Tanks.Mosquito, x: 540, isMine: false, isTeamA: false);
        _otherEnemy = _battlefield.AddVehicle(Tanks.Mosquito, x: 560, isMine: false, isTeamA: false);
        var labels = VehicleLabels.CreateManager();
        _battlefield.Battle.Node.Add(labels);
        _battlefield.FollowWithCamera(_ownVehicle);
        _battlefield.BeginBattle(_ownVehicle, _friend, _enemy, _otherEnemy);
        (_friend.NickName, _enemy.NickName, _otherEnemy.NickName) = ("Friend", "Enemy", "Other");
        _friend.IsSpotted = _enemy.IsSpotted = _otherEnemy.IsSpotted = true;
        labels.RecreateLabels();
    }

    [Fact]
    public void Name_label_changes_only_when_another_vehicle_is_clearly_closer_to_the_crosshair()
    {
        PlaceVehicles((_friend, 4), (_enemy, 6));
        _battlefield.Advance(0.3);
        Assert.Equal(_friend, GetNamedVehicle());
        PlaceVehicles((_friend, 4), (_enemy, -3.5f));
        _battlefield.Advance(0.5);
        Assert.Equal(_friend, GetNamedVehicle());
        PlaceVehicles((_friend, 16), (_enemy, -3.5f));
        _battlefield.Advance(0.25);
        Assert.Equal(_enemy, GetNamedVehicle());
    }

    [Fact]
    public void Only_the_vehicle_under_the_crosshair_has_a_name_while_the_camera_turns()
    {
        PlaceVehicles((_friend, 4), (_enemy, 34), (_otherEnemy, 64));
        _battlefield.Advance(0.3);
        for (var frame = 0; frame < 20; frame++)
        {
            _battlefield.MovePointer(new(20, 0));
            _battlefield.Advance(0.02);
            Assert.Contains(GetNamedVehicle(), (VehicleController?[])[null, _friend, _battlefield.PlayerCamera.Targets.OutlinedVehicle]);
        }
        _battlefield.Advance(0.3);
        Assert.Equal(_otherEnemy, GetNamedVehicle());
    }

    [Fact]
    public void Vehicle_that_comes_under_the_crosshair_shows_its_name_at_once()
    {
        PlaceVehicles((_friend, 4), (_enemy, 20));
        _battlefield.Advance(0.3);
        _battlefield.PlayerCamera.Targets.OutlinedVehicle = _enemy;
        _battlefield.Advance(0.02);
        Assert.Equal(_enemy, GetNamedVehicle());
    }

    [Fact]
    public void Name_label_does_not_flash_over_a_friend_when_the_aim_slips_off_an_enemy_in_a_war()
    {
        TeamPlay.War = new() { ClanTag = "", RoomName = "", Team = 1 }; // in a war only the enemy under the crosshair has a label
        PlaceVehicles((_friend, 12), (_enemy, 4));
        AimAt(_enemy);
        Assert.Equal(_enemy, GetNamedVehicle());
        AimAt(null);
        Assert.Null(GetNamedVehicle());
        _battlefield.Advance(0.5);
        Assert.Equal(_friend, GetNamedVehicle());

        void AimAt(VehicleController? enemy)
        {
            _enemy.IsOutlined = enemy != null;
            _battlefield.PlayerCamera.Targets.OutlinedVehicle = enemy;
            _battlefield.Advance(0.1);
        }
    }

    [Fact]
    public void Name_label_stays_when_a_player_reconnects_while_the_camera_turns()
    {
        PlaceVehicles((_friend, 4));
        _battlefield.Advance(0.3);
        _battlefield.MovePointer(new(60, 0));
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(_battlefield.Battle.Vehicles.All);
        _battlefield.Advance(0.02);
        Assert.Equal(_friend, GetNamedVehicle());
    }

    [Fact]
    public void Vehicle_without_a_label_does_not_block_the_labels_of_others()
    {
        _enemy.IsSpotted = false;
        PlaceVehicles((_friend, 12), (_enemy, 4));
        _battlefield.Advance(0.3);
        Assert.Equal(_friend, GetNamedVehicle());
    }

    [Fact]
    public void Vehicle_at_the_edge_of_the_screen_has_no_name()
    {
        PlaceVehicles((_friend, 16));
        _battlefield.Advance(0.3);
        Assert.Equal(_friend, GetNamedVehicle());
        PlaceVehicles((_friend, 44));
        _battlefield.Advance(0.3);
        Assert.Null(GetNamedVehicle());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Name_label_leaves_the_edge_of_the_screen_before_another_appears(bool isWar)
    {
        if (isWar) TeamPlay.War = new() { ClanTag = "", RoomName = "", Team = 1 };
        _otherEnemy.isTeamA = true;
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(_battlefield.Battle.Vehicles.All);
        PlaceVehicles((_friend, 12));
        _battlefield.Advance(0.5);
        Assert.Equal(_friend, GetNamedVehicle());
        PlaceVehicles((_friend, 44), (_otherEnemy, 16));
        _battlefield.Advance(0.02);
        for (var frame = 0; frame < 25; frame++)
        {
            _battlefield.Advance(0.02);
            Assert.NotEqual(_friend, GetNamedVehicle());
        }
        Assert.Equal(_otherEnemy, GetNamedVehicle());
    }

    [Fact]
    public void Destroyed_player_still_sees_names()
    {
        PlaceVehicles((_friend, 12), (_enemy, -30));
        _ownVehicle.Explode();
        _battlefield.Advance(4); // waits until the camera follows a friend
        PlaceVehicles((_enemy, 3));
        _battlefield.Advance(0.3);
        Assert.Equal(_enemy, GetNamedVehicle());
    }

    public void Dispose() => _battlefield.Dispose();

    private VehicleController? GetNamedVehicle()
    {
        var labels = new List<OverheadLabel>();
        GameGuiManager.Instance!.LabelLayer.GetBelow(labels);
        var nameText = labels.SingleOrDefault(static label => label.NamePlate.IsLive)?.Text.Text;
        return Array.Find([_friend, _enemy, _otherEnemy], vehicle =>
            nameText?.StartsWith(vehicle.NickName, StringComparison.Ordinal) == true);
    }

    /// <summary>
    /// Places each listed vehicle at the given angle from the camera's direction, in degrees. All other vehicles are placed behind the
    /// camera.
    /// </summary>
    private void PlaceVehicles(params ReadOnlySpan<(VehicleController Vehicle, float Angle)> vehicleAngles)
    {
        var camera = _battlefield.PlayerCamera.Node;
        var heading = camera.Angles.Y;
        foreach (var vehicle in (VehicleController[])[_friend, _enemy, _otherEnemy]) PlaceVehicle(vehicle, 180, 40);
        foreach (var (vehicle, angle) in vehicleAngles) PlaceVehicle(vehicle, angle, VehicleDistance);

        void PlaceVehicle(VehicleController vehicle, float angle, float distance)
        {
            var direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, heading + angle, 0)));
            var position = camera.Position + direction * distance;
            vehicle.Node.Position = position with { Y = _battlefield.Ground.HeightAt(position) };
        }
    }
}
