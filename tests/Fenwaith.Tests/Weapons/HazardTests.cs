using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class HazardTests
{
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(true, true, false)]
    [InlineData(false, false, false)]
    public void Mine_damages_the_players_vehicle_unless_its_shield_is_up(bool isMine, bool hasShield, bool isHarmed)
    {
        using var field = new Battlefield();
        var vehicle = field.AddVehicle(Tanks.Mosquito, isMine: isMine);
        field.Begin(vehicle);
        vehicle.MaxHP = 1000;
        if (hasShield)
        {
            vehicle.ShieldTimeInSec = 5;
            vehicle.ShieldReloadTimeInSec = 0;
            field.Advance(0.1);
            vehicle.ActivateShield();
        }
        var mines = Lay(vehicle.Node.Position + new Vector3(0, 0, 60), vehicle.Node.Position);
        field.Advance(0.9);
        Assert.Equal(1000, vehicle.CurrentHP); // the mine beeps before it explodes
        field.Advance(0.4);
        Assert.InRange(vehicle.CurrentHP, isHarmed ? 700 : 1000, isHarmed ? 900 : 1000);
        Assert.Equal((false, true), (mines.Mines[0].IsGone, mines.Mines[1].IsGone));
    }

    [Fact]
    public void Mine_also_explodes_below_a_flyer()
    {
        using var field = new Battlefield();
        var flyer = field.AddVehicle(Tanks.Lucipher);
        field.Begin(flyer);
        Lay(flyer.Node.Position with { Y = 5 });
        field.Advance(1.4);
        Assert.True(flyer.CurrentHP < flyer.MaxHP);
    }

    [Fact]
    public void Mine_explodes_when_shot_and_the_other_mines_keep_their_indices()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        var place = own.Node.Position;
        var mines = Lay(place + new Vector3(0, 0, 40), place + new Vector3(0, 0, 80), place + new Vector3(0, 0, 120));
        var muzzle = new Node("Muzzle", at: own.Node.Position + new Vector3(0, 4, 0));
        var target = mines.Mines[0].Node.Position + new Vector3(0, 0.3f, 0);
        PoolManager.Instance.GetPooledShell(ShellType.RedProjectile)!.Setup(own, muzzle, 300, target);
        field.Advance(1.5);
        Assert.Equal([true, false, false], mines.Mines.Select(static mine => mine.IsGone));
        Assert.Equal(2, mines.GetMyIndex(mines.Mines[2].Node));
        mines.DetectMineByIndex(1);
        mines.DetectMineByIndex(7);
        field.Advance(1.2);
        Assert.Equal([true, true, false], mines.Mines.Select(static mine => mine.IsGone));
    }

    [Fact]
    public void Mines_blink_at_different_times()
    {
        using var field = new Battlefield();
        var mines = Lay([.. Enumerable.Range(0, 5).Select(static i => new Vector3(500 + 20 * i, 5, 500))]).Mines;
        Emitter[] lights = [.. mines.Select(static mine => mine.Node.Find("Light")!.Get<Emitter>()!)];
        field.Advance(2.1);
        var shining = new List<int>();
        for (var i = 0; i < 12; i++)
        {
            shining.Add(lights.Count(static light => light is { IsLive: true, IsPlaying: true }));
            field.Advance(0.1);
        }

        // If the mines blinked in sync, either none or all of the lights would be lit.
        Assert.True(shining.Distinct().Count() > 2, string.Join(' ', shining));
    }

    [Theory]
    [InlineData(false, "WaterHit")]
    [InlineData(true, "LavaHit")]
    public void Shells_splash_where_they_enter_water_or_lava(bool isLava, string effect)
    {
        using var field = new Battlefield();
        Scenes.Root.Add(new Node("Pond") { new Liquid { Level = 7, IsLava = isLava } });
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        var muzzle = new Node("Muzzle", at: own.Node.Position + new Vector3(0, 7, 0));
        var target = own.Node.Position + new Vector3(0, 0, 70);
        PoolManager.Instance.GetPooledShell(ShellType.RedProjectile)!.Setup(own, muzzle, 300, target);
        field.Advance(0.6);
        List<Explosion> effects = [];
        Scenes.Root.GetBelow(effects);
        var splash = effects.Single(static shown => shown.Node.IsOn).Node;
        Assert.Equal(effect, splash.Name);
        Assert.Equal(7, splash.Position.Y, tolerance: 0.01f);
        Assert.InRange(splash.Position.Z - own.Node.Position.Z, 45, 55); // where the shell reaches the surface on its way down
    }

    [Fact]
    public void Lava_deals_damage_until_the_vehicle_has_left_it_completely()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        own.MaxHP = 10000;
        var magma = Hazards.Magma(own.Node.Position, new(30, 4, 30));
        Scenes.Root.Add(magma);
        own.Node.Add(new Node("ClashCollider", at: new(0, 1, 0), layer: Layers.GetNumber("Ignore Raycast")) { new Collider() });
        field.Advance(2.2);
        var afterTwo = own.CurrentHP;
        Assert.InRange(10000 - afterTwo, 10, 220);
        own.Node.Child(own.Node.ChildCount - 1).Destroy();
        field.Advance(2);
        Assert.True(own.CurrentHP < afterTwo);
        magma.Position += new Vector3(100, 0, 0);
        field.Advance(0.1);
        var outside = own.CurrentHP;
        field.Advance(3);
        Assert.Equal(outside, own.CurrentHP);
    }

    [Fact]
    public void Loose_parts_leave_the_physics_simulation_once_they_rest()
    {
        using var field = new Battlefield();
        var part = new Node("Wheel", at: new(500, 12, 500)) { new Body { Mass = 50 }, new Collider() };
        Scenes.Root.Add(new Node("Wreck") { new WreckColliderController(), part });
        field.Advance(1.1);
        Assert.True(part.Get<Collider>()!.IsEnabled); // the part is still falling
        field.Advance(6);
        Assert.Equal((false, true), (part.Get<Collider>()!.IsEnabled, part.Get<Body>()!.IsKinematic));
        Assert.InRange(part.Position.Y, 5.3f, 5.6f);
    }

    [Fact]
    public void Explosion_pushes_loose_objects_once_and_vehicles_never()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        var box = new Node("Box", at: new(520, 5.5f, 500)) { new Body { Mass = 100 }, new Collider() };
        Scenes.Root.Add(box);
        field.Advance(1);
        var speeds = new float[2];
        for (var i = 0; i < speeds.Length; i++)
        {
            var burst = new Explosion { explosionPower = 60000, explosionTorque = 0 };
            var node = new Node("Burst", on: false, at: box.Position - new Vector3(2, 0, 0)) { burst };
            Scenes.Root.Add(node);
            burst.Setup(1);
            if (i == 1) node.IsOn = false; // the explosion pushes at once, even if it is switched off before its first frame
            field.Advance(0.02);
            speeds[i] = box.Get<Body>()!.Velocity.Length();
            box.Get<Body>()!.Velocity = default;
        }
        Assert.InRange(speeds[0], 4, 12);
        Assert.Equal(speeds[1], speeds[0], tolerance: 0.5f);
        var before = own.Node.Position;
        new Node("Near", at: before) { new Explosion() }.SetParent(Scenes.Root, keepPlace: false);
        field.Advance(0.5);
        Assert.InRange(Vector3.Distance(before, own.Node.Position), 0, 0.1f);
    }

    [Fact]
    public void Fragile_objects_break_when_a_vehicle_drives_into_them()
    {
        using var field = new Battlefield();
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        var (hit, aside, bag) = (Breakables.Box(), Breakables.Barrel(), Breakables.Sandbags());
        bag.Get<ExploSandbags>()!.onCollisionDestroy = WhichObjectToDestroy.Parent;
        var heap = new Node("Heap", at: own.Node.Position + new Vector3(0, 0, 20)) { bag };
        hit.Position = own.Node.Position + new Vector3(0, 0, 12);
        aside.Position = own.Node.Position + new Vector3(8, 0, 12);
        foreach (var thing in new[] { hit, aside, heap }) Scenes.Root.Add(thing);
        field.Drive(6, accel: 1);
        Assert.Equal((true, false, true), (hit.IsGone, aside.IsGone, heap.IsGone));
    }

    private static MineList Lay(params ReadOnlySpan<Vector3> places)
    {
        var mines = new List<MineController>();
        var list = new MineList { Mines = mines };
        Scenes.Root.Add(new Node("Mines") { list });
        foreach (var place in places)
        {
            var mine = Library.Find<Template>("PROPS/Mine")!.Instantiate(place, Quaternion.Identity);
            mines.Add(mine.Get<MineController>()!);
        }
        return list;
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.25f)]
    [InlineData(-0.25f)]
    public void Young_tree_falls_away_from_the_vehicle_and_stays_on_the_ground(float slope)
    {
        using var field = new Battlefield((_, z) => 100 + slope * z);
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        var tree = FallingProps.YoungPalm();
        var place = own.Node.Position + new Vector3(0, 0, 12);
        tree.Position = place with { Y = field.Ground.HeightAt(place) };
        Scenes.Root.Add(tree);
        field.Drive(6, accel: 1);
        field.Advance(slope == 0 ? 120 : 1);
        Assert.False(tree.IsGone);
        Assert.True(tree.Up.Z > 0.8f, $"The treetop points to {tree.Up}.");
        Assert.InRange(Rotations.DegreesBetween(tree.Up, field.Ground.NormalAt(tree.Position)), 82, 86);
    }
}
