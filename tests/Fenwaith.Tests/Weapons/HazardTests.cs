using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class HazardTests
{
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(true, true, false)]
    [InlineData(false, false, false)]
    public void Mine_damages_the_players_vehicle_unless_its_shield_is_up(bool isMine, bool hasShield, bool isDamaged)
    {
        using var battlefield = new Battlefield();
        var vehicle = battlefield.AddVehicle(Tanks.Mosquito, isMine: isMine);
        battlefield.BeginBattle(vehicle);
        vehicle.MaxHP = 1000;
        if (hasShield)
        {
            vehicle.EnergyShield.RaisedSeconds = 5;
            vehicle.EnergyShield.ReloadSeconds = 0;
            battlefield.Advance(0.1);
            vehicle.EnergyShield.Raise();
        }
        var mines = LayMines(vehicle.Node.Position + new Vector3(0, 0, 60), vehicle.Node.Position);
        battlefield.Advance(0.9);
        Assert.Equal(1000, vehicle.CurrentHP); // the mine beeps before it explodes
        battlefield.Advance(0.4);
        Assert.InRange(vehicle.CurrentHP, isDamaged ? 700 : 1000, isDamaged ? 900 : 1000);
        Assert.Equal((false, true), (mines.Mines[0].IsGone, mines.Mines[1].IsGone));
    }

    [Fact]
    public void Mine_also_explodes_below_a_flyer()
    {
        using var battlefield = new Battlefield();
        var flyer = battlefield.AddVehicle(Tanks.Lucipher);
        battlefield.BeginBattle(flyer);
        LayMines(flyer.Node.Position with { Y = 5 });
        battlefield.Advance(1.4);
        Assert.True(flyer.CurrentHP < flyer.MaxHP);
    }

    [Fact]
    public void Mine_explodes_when_shot_and_the_other_mines_keep_their_indices()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        var position = ownVehicle.Node.Position;
        var mines = LayMines(position + new Vector3(0, 0, 40), position + new Vector3(0, 0, 80), position + new Vector3(0, 0, 120));
        var muzzle = new Node("Muzzle", position: ownVehicle.Node.Position + new Vector3(0, 4, 0));
        var target = mines.Mines[0].Node.Position + new Vector3(0, 0.3f, 0);
        PoolManager.Instance.GetPooledShell(ShellType.RedProjectile)!.Setup(ownVehicle, muzzle, 300, target);
        battlefield.Advance(1.5);
        Assert.Equal([true, false, false], mines.Mines.Select(static mine => mine.IsGone));
        Assert.Equal(2, mines.GetMyIndex(mines.Mines[2].Node));
        mines.DetectMineByIndex(1);
        mines.DetectMineByIndex(7);
        battlefield.Advance(1.2);
        Assert.Equal([true, true, false], mines.Mines.Select(static mine => mine.IsGone));
    }

    [Fact]
    public void Mines_blink_at_different_times()
    {
        using var battlefield = new Battlefield();
        var mines = LayMines([.. Enumerable.Range(0, 5).Select(static i => new Vector3(500 + 20 * i, 5, 500))]).Mines;
        Emitter[] lights = [.. mines.Select(static mine => mine.Node.Find("Light")!.Get<Emitter>()!)];
        battlefield.Advance(2.1);
        var litCounts = new List<int>();
        for (var i = 0; i < 12; i++)
        {
            litCounts.Add(lights.Count(static light => light is { IsLive: true, IsPlaying: true }));
            battlefield.Advance(0.1);
        }

        // If the mines blinked in sync, either none or all of the lights would be lit.
        Assert.True(litCounts.Distinct().Count() > 2, string.Join(' ', litCounts));
    }

    [Theory]
    [InlineData(false, "WaterHit")]
    [InlineData(true, "LavaHit")]
    public void Shells_splash_where_they_enter_water_or_lava(bool isLava, string effect)
    {
        using var battlefield = new Battlefield();
        Scenes.Root.Add(new Node("Pond") { new Liquid { Level = 7, IsLava = isLava } });
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        var muzzle = new Node("Muzzle", position: ownVehicle.Node.Position + new Vector3(0, 7, 0));
        var target = ownVehicle.Node.Position + new Vector3(0, 0, 70);
        PoolManager.Instance.GetPooledShell(ShellType.RedProjectile)!.Setup(ownVehicle, muzzle, 300, target);
        battlefield.Advance(0.6);
        List<Explosion> explosions = [];
        Scenes.Root.GetBelow(explosions);
        var splash = explosions.Single(static explosion => explosion.Node.IsOn).Node;
        Assert.Equal(effect, splash.Name);
        Assert.Equal(7, splash.Position.Y, tolerance: 0.01f);
        Assert.InRange(splash.Position.Z - ownVehicle.Node.Position.Z, 45, 55); // where the shell reaches the surface on its way down
    }

    [Fact]
    public void Lava_deals_damage_until_the_vehicle_has_left_it_completely()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        ownVehicle.MaxHP = 10000;
        var lava = Hazards.BuildLavaVolume(ownVehicle.Node.Position, new(30, 4, 30));
        Scenes.Root.Add(lava);
        ownVehicle.Node.Add(
            new Node("ClashCollider", position: new(0, 1, 0), layer: Layers.GetNumber("Ignore Raycast")) { new Collider() });
        battlefield.Advance(2.2);
        var hitPointsInLava = ownVehicle.CurrentHP;
        Assert.InRange(10000 - hitPointsInLava, 10, 220);
        ownVehicle.Node.Child(ownVehicle.Node.ChildCount - 1).Destroy();
        battlefield.Advance(2);
        Assert.True(ownVehicle.CurrentHP < hitPointsInLava);
        lava.Position += new Vector3(100, 0, 0);
        battlefield.Advance(0.1);
        var hitPointsOutside = ownVehicle.CurrentHP;
        battlefield.Advance(3);
        Assert.Equal(hitPointsOutside, ownVehicle.CurrentHP);
    }

    [Fact]
    public void Loose_parts_leave_the_physics_simulation_once_they_rest()
    {
        using var battlefield = new Battlefield();
        var part = new Node("Wheel", position: new(500, 12, 500)) { new Body { Mass = 50 }, new Collider() };
        Scenes.Root.Add(new Node("Wreck") { new WreckColliderController(), part });
        battlefield.Advance(1.1);
        Assert.True(part.Get<Collider>()!.IsEnabled); // the part needs its collider while it is falling
        battlefield.Advance(6);
        Assert.Equal((false, true), (part.Get<Collider>()!.IsEnabled, part.Get<Body>()!.IsKinematic));
        Assert.InRange(part.Position.Y, 5.3f, 5.6f);
    }

    [Fact]
    public void Explosion_pushes_loose_objects_once_and_vehicles_never()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        var box = new Node("Box", position: new(520, 5.5f, 500)) { new Body { Mass = 100 }, new Collider() };
        Scenes.Root.Add(box);
        battlefield.Advance(1);
        var speeds = new float[2];
        for (var i = 0; i < speeds.Length; i++)
        {
            var explosion = new Explosion { explosionPower = 60000, explosionTorque = 0 };
            var explosionNode = new Node("Burst", isOn: false, position: box.Position - new Vector3(2, 0, 0)) { explosion };
            Scenes.Root.Add(explosionNode);
            explosion.Setup(1);
            if (i == 1) explosionNode.IsOn = false; // the explosion must push the box even if it is switched off before its first frame
            battlefield.Advance(0.02);
            speeds[i] = box.Get<Body>()!.Velocity.Length();
            box.Get<Body>()!.Velocity = default;
        }
        Assert.InRange(speeds[0], 4, 12);
        Assert.Equal(speeds[1], speeds[0], tolerance: 0.5f);
        var previousPosition = ownVehicle.Node.Position;
        new Node("Near", position: previousPosition) { new Explosion() }.SetParent(Scenes.Root, keepWorldTransform: false);
        battlefield.Advance(0.5);
        Assert.InRange(Vector3.Distance(previousPosition, ownVehicle.Node.Position), 0, 0.1f);
    }

    [Fact]
    public void Fragile_objects_break_when_a_vehicle_drives_into_them()
    {
        using var battlefield = new Battlefield();
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        var (hitBox, untouchedBarrel, sandbags) = (Breakables.BuildBox(), Breakables.BuildBarrel(), Breakables.BuildSandbags());
        sandbags.Get<ExploSandbags>()!.onCollisionDestroy = WhichObjectToDestroy.Parent;
        var sandbagHeap = new Node("Heap", position: ownVehicle.Node.Position + new Vector3(0, 0, 20)) { sandbags };
        hitBox.Position = ownVehicle.Node.Position + new Vector3(0, 0, 12);
        untouchedBarrel.Position = ownVehicle.Node.Position + new Vector3(8, 0, 12);
        foreach (var prop in new[] { hitBox, untouchedBarrel, sandbagHeap }) Scenes.Root.Add(prop);
        battlefield.Drive(6, accel: 1);
        Assert.Equal((true, false, true), (hitBox.IsGone, untouchedBarrel.IsGone, sandbagHeap.IsGone));
    }

    private static MineList LayMines(params ReadOnlySpan<Vector3> positions)
    {
        var mines = new List<MineController>();
        var mineList = new MineList { Mines = mines };
        Scenes.Root.Add(new Node("Mines") { mineList });
        foreach (var position in positions)
        {
            var mine = Library.Find<Template>("PROPS/Mine")!.Instantiate(position, Quaternion.Identity);
            mines.Add(mine.Get<MineController>()!);
        }
        return mineList;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.25f)]
    [InlineData(-0.25f)]
    public void Young_tree_falls_away_from_the_vehicle_and_stays_on_the_ground(float slope)
    {
        using var battlefield = new Battlefield((_, z) => 100 + slope * z);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        var tree = FallingProps.BuildYoungPalm();
        var position = ownVehicle.Node.Position + new Vector3(0, 0, 12);
        tree.Position = position with { Y = battlefield.Ground.HeightAt(position) };
        Scenes.Root.Add(tree);
        battlefield.Drive(6, accel: 1);
        battlefield.Advance(slope == 0 ? 120 : 1);
        Assert.False(tree.IsGone);
        Assert.True(tree.Up.Z > 0.8f, $"The treetop points to {tree.Up}.");
        Assert.InRange(Rotations.DegreesBetween(tree.Up, battlefield.Ground.NormalAt(tree.Position)), 82, 86);
    }
}
