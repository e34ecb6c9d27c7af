using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class TargetControlTests
{
    [Theory]
    [InlineData(25)]
    [InlineData(120)]
    public void Target_arrow_leaves_room_for_the_name_at_any_distance(float distance)
    {
        using var game = GameHost.Start();
        var arrow = new Node("Arrow");
        var targetControl = new TargetControl { Arrow = arrow, MinHeight = 3, MaxHeight = 3, NameHeight = 100 };
        var target = new Node("Target", position: new(0, 0, distance)) { arrow, targetControl };
        Scenes.Root.Add(new Node("Camera", position: new(0, 4, 0)) { new Camera { IsMain = true, FieldOfView = 50 } });
        Scenes.Root.Add(target);
        game.Advance(0.1);
        var arrowOffset = Scenes.MainCamera!.ToScreen(arrow.Position) - Scenes.MainCamera.ToScreen(target.ToWorld(new(0, 3, 0)));
        Assert.Equal(100, arrowOffset.Y, tolerance: 2f);
    }
}
