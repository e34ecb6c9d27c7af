using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LookAtCameraTests
{
    [Fact]
    public void Text_and_discs_turn_towards_the_camera()
    {
        using var game = GameHost.Start();
        var camera = new Node("Camera") { new Camera { IsMain = true } };
        var textNode = new Node("Writing", position: new(0, 0, 10)) { new LookAtCamera() };
        Node disc = CreateDisc(199), distantDisc = CreateDisc(201);
        var manager = new Node("Manager") { new LookAtCameraManager() };
        foreach (var node in new[] { camera, textNode, disc, distantDisc, manager }) Scenes.Root.Add(node);
        game.Advance(0.1);
        var lateDisc = CreateDisc(20);
        Scenes.Root.Add(lateDisc);
        disc.Position = new(-199, 0, 0);
        game.Advance(0.1);
        Assert.Equal(1, textNode.Forward.Z, tolerance: 0.001f);
        Assert.Equal(1, disc.Forward.X, tolerance: 0.001f);
        Assert.Equal((1f, 1f), (distantDisc.Forward.Z, lateDisc.Forward.Z));

        camera.Destroy();
        disc.Destroy();
        game.Advance(0.1);

        static Node CreateDisc(float x) => new("Disc", position: new(x, 0, 0), tag: LookAtCameraManager.TagLookAtCamera);
    }
}
