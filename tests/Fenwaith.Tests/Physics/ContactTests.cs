namespace Fenwaith.Tests;

public sealed class ContactTests
{
    private readonly List<string> _lines = [];

    private sealed class ContactCounter(List<string> lines) : Component
    {
        public int TouchCount { get; private set; }
        public int Begun { get; private set; }
        public Vector3 Normal { get; private set; }

        public override void VolumeEntered(Collider other) => lines.Add($"+{other.Node.Name}");
        public override void VolumeLeft(Collider other) => lines.Add($"-{other.Node.Name}");

        public override void Touched(in Contact contact)
        {
            TouchCount++;
            if (contact.IsFirst) Begun++;
            Normal = contact.Normal;
        }
    }

    private string GetEventsAfter(GameHost game, Action what)
    {
        _lines.Clear();
        what();
        game.Advance(0.06, frame: 0.02);
        return string.Join(' ', _lines);
    }

    [Fact]
    public void Trigger_volumes_report_which_bodies_enter_and_leave()
    {
        using var game = GameHost.Start();
        var volume = TestObjects.Box(default, new(4), "volume", layer: 2, isVolume: true);
        volume.Add(new ContactCounter(_lines));
        var otherBody = new Body { IsKinematic = true };
        var other = TestObjects.Box(new(0, 1, 0), Vector3.One, "other volume", layer: 2, isVolume: true, body: otherBody);
        var copy = TestObjects.Box(new(10, 0, 0), Vector3.One, "copy", layer: 8, body: new Body { IsKinematic = true });
        var crate = TestObjects.Box(new(0, 0, 10), Vector3.One, "crate", body: new Body { HasGravity = false });
        game.Advance(0.1);
        Assert.Empty(_lines);

        Assert.Equal("+copy", GetEventsAfter(game, () => copy.Position = default));
        Assert.Equal("", GetEventsAfter(game, () => copy.Layer = 2)); // changing only the layer causes no events
        Assert.Equal("-copy", GetEventsAfter(game, () => copy.Position = new(10, 0, 0)));
        Assert.Equal("+crate", GetEventsAfter(game, () => crate.Position = default));
        Assert.Equal("", GetEventsAfter(game, () => game.Advance(4))); // the crate's body falls asleep, but is still inside the volume
        Assert.Equal("-crate", GetEventsAfter(game, () => TestObjects.ColliderOf(crate).IsEnabled = false));
        Assert.Equal("+crate", GetEventsAfter(game, () => TestObjects.ColliderOf(crate).IsEnabled = true));
        Assert.Equal("-crate", GetEventsAfter(game, () => crate.Destroy()));
        Assert.Equal("+other volume", GetEventsAfter(game, () => TestObjects.ColliderOf(volume).DetectsVolumes = true));
        Assert.Equal("", GetEventsAfter(game, () => { volume.IsOn = false; other.Destroy(); }));
    }

    [Fact]
    public void Simultaneous_entries_are_reported_in_creation_order()
    {
        using var game = GameHost.Start();
        TestObjects.Box(default, new(20), isVolume: true).Add(new ContactCounter(_lines));
        for (var i = 0; i < 8; i++) TestObjects.Box(new(i, 0, 0), new(0.5f), $"{i}", body: new Body { HasGravity = false });
        Assert.Equal("+0 +1 +2 +3 +4 +5 +6 +7", GetEventsAfter(game, static () => { }));
    }

    [Fact]
    public void Contact_begins_once_and_is_reported_in_every_step()
    {
        using var game = GameHost.Start();
        TestObjects.Box(new(0, -0.5f, 0), new(20, 1, 20), "floor");
        var body = new Body { Mass = 100 };
        var box = TestObjects.Box(new(0, 0.6f, 0), Vector3.One, body: body);
        var ear = new ContactCounter(_lines);
        box.Add(ear);
        game.Advance(0.8, frame: 0.02);
        Assert.Equal(1, ear.Begun);
        Assert.InRange(ear.TouchCount, 25, 40);
        Assert.True(ear.Normal.Y > 0.99f);
        game.Advance(3);
        var resting = ear.TouchCount;
        game.Advance(1);
        Assert.Equal(resting, ear.TouchCount); // a sleeping body reports no contacts
    }

    [Theory]
    [InlineData("Default", "Default", true)]
    [InlineData("Vehicle", "Default", false)]
    [InlineData("TankClashCollider", "Default", true)]
    [InlineData("Ignore Raycast", "Default", false)]
    [InlineData("Wreck", "Tree", true)]
    public void Layers_decide_which_bodies_collide(string falling, string lying, bool pushes)
    {
        using var game = GameHost.Start();
        var box = TestObjects.Box(new(0, 2, 0), Vector3.One, layer: Layers.GetNumber(falling), body: new Body());
        var plate = TestObjects.Box(default, new(4, 0.4f, 4), layer: Layers.GetNumber(lying));
        game.Advance(2);
        Assert.Equal(pushes, box.Position.Y > 0);
        if (!pushes) return;

        Layers.IgnoreCollision(TestObjects.ColliderOf(box), TestObjects.ColliderOf(plate));
        box.Position = new(0, 2, 0);
        game.Advance(2);
        Assert.True(box.Position.Y < 0);
    }

    [Fact]
    public void Vehicles_exactly_above_each_other_are_separated()
    {
        using var game = GameHost.Start();
        var (lower, upper) = (AddVehicle(2), AddVehicle(2.7f));
        game.Advance(1);
        Assert.InRange(Vector3.Distance(lower.Position, upper.Position), 0.5f, 10);

        static Node AddVehicle(float height)
        {
            var body = new Body { HasGravity = false };
            return TestObjects.Box(new(0, height, 0), Vector3.One, layer: Layers.GetNumber("TankClashCollider"), body: body);
        }
    }

    [Fact]
    public void Bodies_neither_fall_through_the_ground_nor_float()
    {
        using var game = GameHost.Start();
        var terrain = TestObjects.Ground(TestObjects.HillHeight, size: 500, cells: 200);
        var fast = new Body { Mass = 100, Velocity = new(0, -200, 0) };
        var fallen = TestObjects.Box(new(250, 50, 250), Vector3.One, body: fast);
        var table = TestObjects.Box(new(100, 40, 100), new(4, 1, 4));
        var cup = TestObjects.Box(new(100, 41, 100), Vector3.One, body: new Body());
        game.Advance(4);
        Assert.True(fallen.Position.Y > terrain.HeightAt(fallen.Position));
        Assert.Equal(41, cup.Position.Y, tolerance: 0.1f);
        table.Destroy();
        game.Advance(3);
        Assert.InRange(cup.Position.Y - terrain.HeightAt(cup.Position), 0, 1);
    }

    [Fact]
    public void Box_slides_smoothly_over_flat_ground()
    {
        using var game = GameHost.Start();
        TestObjects.Ground(static (_, _) => 3);
        var body = new Body { Mass = 100 };
        var box = TestObjects.Box(new(100, 3.5f, 100), Vector3.One, body: body);
        game.Advance(0.5);
        var height = box.Position.Y;
        body.Velocity = new(12, 0, 16);
        for (var i = 0; i < 50; i++)
        {
            game.Advance(0.02, frame: 0.02);
            Assert.Equal(height, box.Position.Y, tolerance: 0.02f);
            Assert.True(box.Up.Y > 0.999f);
        }
    }
}
