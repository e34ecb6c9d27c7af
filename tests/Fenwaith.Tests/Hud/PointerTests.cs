using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PointerTests
{
    [Fact]
    public void Pointer_is_captured_in_battle_and_released_in_the_menu()
    {
        using var field = new Battlefield();
        Scenes.Root.Add(new Node("Screen") { new PointerCapture() });
        foreach (var isCaptured in new[] { true, false, true, false })
        {
            field.Advance(0.3);
            Assert.Equal(isCaptured, Controls.IsPointerCaptured);
            field.SetKey(Key.Escape, isDown: true);
            field.Advance(0.1);
            field.SetKey(Key.Escape, isDown: false);
        }
    }
}
