namespace Fenwaith.Tests;

public sealed class ContactTests
{
    private readonly List<string> _volumeEvents = [];

    private sealed class ContactCounter(List<string> volumeEvents) : Component
    {
        public int TouchCount { get; private set; }
        public int StartedContactCount { get; private set; }
        public Vector3 Normal { get; private set; }

        public override void OnVolumeEntered(Collider other) => volumeEvents.Add($"+{other.Node.Name}");
        public override void OnVolumeLeft(Collider other) => volumeEvents.Add($"-{other.Node.Name}");

        public override void OnTouched(in Contact contact)
        {
            TouchCount++;
            if (contact.IsFirst) StartedContactCount++;
            Normal = contact.Normal;
        }
    }

    private string GetEventsAfter(GameHost game, Action action)
    {
        _volumeEvents.Clear();
        action();
        game.Advance(0.06, frameSeconds: 0.02);
        return string.Join(' ', _volumeEvents);
    }

    [Fact]
    public void Trigger_volumes_report_which_bodies_enter_and_leave()
    {
        using var game = GameHost.Start();
        var triggerVolume = TestObjects.AddBox(default, new(4), "volume", layer: 2, isVolume: true);
        triggerVolume.Add(new ContactCounter(_volumeEvents));
        var otherVolumeBody = new Body { IsKinematic = true };
        var otherTrigger = TestObjects.AddBox(new(0, 1, 0), Vector3.One, "other volume", layer: 2, isVolume: true, body: otherVolumeBody);
        var remoteVehicle = TestObjects.AddBox(new(10, 0, 0), Vector3.One, "copy", layer: 8, body: new Body { IsKinematic = true });
        var crate = TestObjects.AddBox(new(0, 0, 10), Vector3.One, "crate", body: new Body { HasGravity = false });
        game.Advance(0.1);
        Assert.Empty(_volumeEvents);

        Assert.Equal("+copy", GetEventsAfter(game, () => remoteVehicle.Position = default));
        Assert.Equal("", GetEventsAfter(game, () => remoteVehicle.Layer = 2)); // changing only the layer causes no events
        Assert.Equal("-copy", GetEventsAfter(game, () => remoteVehicle.Position = new(10, 0, 0)));
        Assert.Equal("+crate", GetEventsAfter(game, () => crate.Position = default));
        Assert.Equal("", GetEventsAfter(game, () => game.Advance(4))); // the crate's body falls asleep, but is still inside the volume
        Assert.Equal("-crate", GetEventsAfter(game, () => TestObjects.GetCollider(crate).IsEnabled = false));
        Assert.Equal("+crate", GetEventsAfter(game, () => TestObjects.GetCollider(crate).IsEnabled = true));
        Assert.Equal("-crate", GetEventsAfter(game, () => crate.Destroy()));
        Assert.Equal("+other volume", GetEventsAfter(game, () => TestObjects.GetCollider(triggerVolume).DetectsVolumes = true));
        Assert.Equal("", GetEventsAfter(game, () => { triggerVolume.IsOn = false; otherTrigger.Destroy(); }));
    }

    [Fact]
    public void Simultaneous_entries_are_reported_in_creation_order()
    {
        using var game = GameHost.Start();
        TestObjects.AddBox(default, new(20), isVolume: true).Add(new ContactCounter(_volumeEvents));
        for (var i = 0; i < 8; i++) TestObjects.AddBox(new(i, 0, 0), new(0.5f), $"{i}", body: new Body { HasGravity = false });
        Assert.Equal("+0 +1 +2 +3 +4 +5 +6 +7", GetEventsAfter(game, static () => { }));
    }

    [Fact]
    public void Contact_begins_once_and_is_reported_in_every_step()
    {
        using var game = GameHost.Start();
        TestObjects.AddBox(new(0, -0.5f, 0), new(20, 1, 20), "floor");
        var body = new Body { Mass = 100 };
        var box = TestObjects.AddBox(new(0, 0.6f, 0), Vector3.One, body: body);
        var contactCounter = new ContactCounter(_volumeEvents);
        box.Add(contactCounter);
        game.Advance(0.8, frameSeconds: 0.02);
        Assert.Equal(1, contactCounter.StartedContactCount);
        Assert.InRange(contactCounter.TouchCount, 25, 40);
        Assert.True(contactCounter.Normal.Y > 0.99f);
        game.Advance(3);
        var touchesAtRest = contactCounter.TouchCount;
        game.Advance(1);
        Assert.Equal(touchesAtRest, contactCounter.TouchCount); // a sleeping body reports no contacts
    }

    [Theory]
    [InlineData("Default", "Default", true)]
    [InlineData("Vehicle", "Default", false)]
    [InlineData("TankClashCollider", "Default", true)]
    [InlineData("Ignore Raycast", "Default", false)]
    [InlineData("Wreck", "Tree", true)]
    public void Layers_decide_which_bodies_collide(string fallingLayer, string lyingLayer, bool shouldCollide)
    {
        using var game = GameHost.Start();
        var box = TestObjects.AddBox(new(0, 2, 0), Vector3.One, layer: Layers.GetNumber(fallingLayer), body: new Body());
        var plateNode = TestObjects.AddBox(default, new(4, 0.4f, 4), layer: Layers.GetNumber(lyingLayer));
        game.Advance(2);
        Assert.Equal(shouldCollide, box.Position.Y > 0);
        if (!shouldCollide) return;

        Layers.IgnoreCollision(TestObjects.GetCollider(box), TestObjects.GetCollider(plateNode));
        box.Position = new(0, 2, 0);
        game.Advance(2);
        Assert.True(box.Position.Y < 0);
    }

    [Fact]
    public void Vehicles_exactly_above_each_other_are_separated()
    {
        using var game = GameHost.Start();
        var (lowerVehicle, upperVehicle) = (AddVehicle(2), AddVehicle(2.7f));
        game.Advance(1);
        Assert.InRange(Vector3.Distance(lowerVehicle.Position, upperVehicle.Position), 0.5f, 10);

        static Node AddVehicle(float height)
        {
            var body = new Body { HasGravity = false };
            return TestObjects.AddBox(new(0, height, 0), Vector3.One, layer: Layers.GetNumber("TankClashCollider"), body: body);
        }
    }

    [Fact]
    public void Bodies_neither_fall_through_the_ground_nor_float()
    {
        using var game = GameHost.Start();
        var terrain = TestObjects.AddTerrain(TestObjects.GetHillHeight, size: 500, cellCount: 200);
        var fastBody = new Body { Mass = 100, Velocity = new(0, -200, 0) };
        var fallenBox = TestObjects.AddBox(new(250, 50, 250), Vector3.One, body: fastBody);
        var table = TestObjects.AddBox(new(100, 40, 100), new(4, 1, 4));
        var cup = TestObjects.AddBox(new(100, 41, 100), Vector3.One, body: new Body());
        game.Advance(4);
        Assert.True(fallenBox.Position.Y > terrain.HeightAt(fallenBox.Position));
        Assert.Equal(41, cup.Position.Y, tolerance: 0.1f);
        table.Destroy();
        game.Advance(3);
        Assert.InRange(cup.Position.Y - terrain.HeightAt(cup.Position), 0, 1);
    }

    [Fact]
    public void Box_slides_smoothly_over_flat_ground()
    {
        using var game = GameHost.Start();
        TestObjects.AddTerrain(static (_, _) => 3);
        var body = new Body { Mass = 100 };
        var box = TestObjects.AddBox(new(100, 3.5f, 100), Vector3.One, body: body);
        game.Advance(0.5);
        var height = box.Position.Y;
        body.Velocity = new(12, 0, 16);
        for (var i = 0; i < 50; i++)
        {
            game.Advance(0.02, frameSeconds: 0.02);
            Assert.Equal(height, box.Position.Y, tolerance: 0.02f);
            Assert.True(box.Up.Y > 0.999f);
        }
    }
}
