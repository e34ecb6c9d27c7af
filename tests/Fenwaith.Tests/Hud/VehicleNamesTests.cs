using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Only one vehicle at a time shows its name: the one that the player is looking at.</summary>
public sealed class VehicleNamesTests : IDisposable
{
    private const float Metres = 100;

    private readonly Battlefield _field = new(hasView: true, hasScreen: true);
    private readonly VehicleController _own, _friend, _enemy, _other;

    public VehicleNamesTests()
    {
        _own = _field.AddVehicle(Tanks.Mosquito);
        _friend = _field.AddVehicle(Tanks.Mosquito, x: 520, isMine: false);
        _enemy = _field.AddVehicle(Tanks.Mosquito, x: 540, isMine: false, isTeamA: false);
        _other = _field.AddVehicle(Tanks.Mosquito, x: 560, isMine: false, isTeamA: false);
        var labels = BattleScreen.VehicleLabels();
        _field.Battle.Node.Add(labels);
        _field.FollowWithCamera(_own);
        _field.Begin(_own, _friend, _enemy, _other);
        (_friend.NickName, _enemy.NickName, _other.NickName) = ("Friend", "Enemy", "Other");
        _friend.IsSpotted = _enemy.IsSpotted = _other.IsSpotted = true;
        labels.RefreshTankList();
    }

    [Fact]
    public void Name_label_changes_only_when_another_vehicle_is_clearly_closer_to_the_crosshair()
    {
        Stand((_friend, 4), (_enemy, 6));
        _field.Advance(0.3);
        Assert.Equal(_friend, Named());
        Stand((_friend, 4), (_enemy, -3.5f));
        _field.Advance(0.5);
        Assert.Equal(_friend, Named());
        Stand((_friend, 16), (_enemy, -3.5f));
        _field.Advance(0.25);
        Assert.Equal(_enemy, Named());
    }

    [Fact]
    public void Only_the_vehicle_under_the_crosshair_has_a_name_while_the_camera_turns()
    {
        Stand((_friend, 4), (_enemy, 34), (_other, 64));
        _field.Advance(0.3);
        for (var frame = 0; frame < 20; frame++)
        {
            _field.TurnPointer(new(20, 0));
            _field.Advance(0.02);
            Assert.Contains(Named(), (VehicleController?[])[null, _friend, _field.PlayerView.TankToHealtProgressbar]);
        }
        _field.Advance(0.3);
        Assert.Equal(_other, Named());
    }

    [Fact]
    public void Vehicle_that_comes_under_the_crosshair_shows_its_name_at_once()
    {
        Stand((_friend, 4), (_enemy, 20));
        _field.Advance(0.3);
        _field.PlayerView.TankToHealtProgressbar = _enemy;
        _field.Advance(0.02);
        Assert.Equal(_enemy, Named());
    }

    [Fact]
    public void Name_label_does_not_flash_over_a_friend_when_the_aim_slips_off_an_enemy_in_a_war()
    {
        TeamPlay.IsBrigadeWar = true; // in a war only the enemy under the crosshair has a label
        Stand((_friend, 12), (_enemy, 4));
        AimAt(_enemy);
        Assert.Equal(_enemy, Named());
        AimAt(null);
        Assert.Null(Named());
        _field.Advance(0.5);
        Assert.Equal(_friend, Named());

        void AimAt(VehicleController? enemy)
        {
            _enemy.SetTankOutlined(isOutlined: enemy != null);
            _field.PlayerView.TankToHealtProgressbar = enemy;
            _field.Advance(0.1);
        }
    }

    [Fact]
    public void Name_label_stays_when_a_player_reconnects_while_the_camera_turns()
    {
        Stand((_friend, 4));
        _field.Advance(0.3);
        _field.TurnPointer(new(60, 0));
        BattleEvents.VehiclesChanged(_field.Battle.GetAllTankControllers());
        _field.Advance(0.02);
        Assert.Equal(_friend, Named());
    }

    [Fact]
    public void Vehicle_without_a_label_does_not_block_the_labels_of_others()
    {
        _enemy.IsSpotted = false;
        Stand((_friend, 12), (_enemy, 4));
        _field.Advance(0.3);
        Assert.Equal(_friend, Named());
    }

    [Fact]
    public void Vehicle_at_the_edge_of_the_screen_has_no_name()
    {
        Stand((_friend, 16));
        _field.Advance(0.3);
        Assert.Equal(_friend, Named());
        Stand((_friend, 44));
        _field.Advance(0.3);
        Assert.Null(Named());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Name_label_leaves_the_edge_of_the_screen_before_another_appears(bool isWar)
    {
        TeamPlay.IsBrigadeWar = isWar;
        _other.isTeamA = true;
        BattleEvents.VehiclesChanged(_field.Battle.GetAllTankControllers());
        Stand((_friend, 12));
        _field.Advance(0.5);
        Assert.Equal(_friend, Named());
        Stand((_friend, 44), (_other, 16));
        _field.Advance(0.02);
        for (var frame = 0; frame < 25; frame++)
        {
            _field.Advance(0.02);
            Assert.NotEqual(_friend, Named());
        }
        Assert.Equal(_other, Named());
    }

    [Fact]
    public void Destroyed_player_still_sees_names()
    {
        Stand((_friend, 12), (_enemy, -30));
        _own.DestroyTank();
        _field.Advance(4); // until the camera follows a friend
        Stand((_enemy, 3));
        _field.Advance(0.3);
        Assert.Equal(_enemy, Named());
    }

    public void Dispose() => _field.Dispose();

    private VehicleController? Named()
    {
        var labels = new List<OverheadLabel>();
        GameGuiManager.Instance!.OtmLayer!.GetBelow(labels);
        var name = labels.SingleOrDefault(static label => label.Plate.IsLive)?.Text.Text;
        return Array.Find([_friend, _enemy, _other], vehicle =>
            name?.StartsWith(vehicle.NickName, StringComparison.Ordinal) == true);
    }

    /// <summary>Places each vehicle at an angle in degrees from the direction of the camera, and all others behind the camera.</summary>
    private void Stand(params ReadOnlySpan<(VehicleController Vehicle, float Aside)> places)
    {
        var eye = _field.PlayerView.Node;
        var heading = eye.Angles.Y;
        foreach (var vehicle in (VehicleController[])[_friend, _enemy, _other]) Put(vehicle, 180, 40);
        foreach (var (vehicle, aside) in places) Put(vehicle, aside, Metres);

        void Put(VehicleController vehicle, float aside, float metres)
        {
            var way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(new(0, heading + aside, 0)));
            var place = eye.Position + way * metres;
            vehicle.Node.Position = place with { Y = _field.Ground.HeightAt(place) };
        }
    }
}
