using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PointerTests
{
    [Fact]
    public void Pointer_is_captured_in_battle_and_released_in_the_menu()
    {
        using var battlefield = new Battlefield();
        Scenes.Root.Add(new Node("Screen") { new PointerCapture() });
        foreach (var isCaptured in new[] { true, false, true, false })
        {
            battlefield.Advance(0.3);
            Assert.Equal(isCaptured, Controls.IsPointerCaptured);
            battlefield.SetKey(Key.Escape, isDown: true);
            battlefield.Advance(0.1);
            battlefield.SetKey(Key.Escape, isDown: false);
        }
    }
}
