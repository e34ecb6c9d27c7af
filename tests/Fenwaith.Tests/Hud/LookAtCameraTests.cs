using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LookAtCameraTests
{
    [Fact]
    public void Text_and_discs_turn_towards_the_camera()
    {
        using var game = GameHost.Start();
        var camera = new Node("Camera") { new Camera { IsMain = true } };
        var writing = new Node("Writing", at: new(0, 0, 10)) { new LookAtCamera() };
        Node disc = Disc(199), far = Disc(201);
        var manager = new Node("Manager") { new LookAtCameraManager() };
        foreach (var node in new[] { camera, writing, disc, far, manager }) Scenes.Root.Add(node);
        game.Advance(0.1);
        var late = Disc(20);
        Scenes.Root.Add(late);
        disc.Position = new(-199, 0, 0);
        game.Advance(0.1);
        Assert.Equal(1, writing.Forward.Z, tolerance: 0.001f);
        Assert.Equal(1, disc.Forward.X, tolerance: 0.001f);
        Assert.Equal((1f, 1f), (far.Forward.Z, late.Forward.Z));

        camera.Destroy();
        disc.Destroy();
        game.Advance(0.1);

        static Node Disc(float away) => new("Disc", at: new(away, 0, 0), tag: LookAtCameraManager.TagLookAtCamera);
    }
}
