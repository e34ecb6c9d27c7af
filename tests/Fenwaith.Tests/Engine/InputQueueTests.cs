namespace Fenwaith.Tests;

public sealed class InputQueueTests
{
    // In the test data, "d" and "u" press and release the mouse button, and "D" and "U" the space key. A digit moves the pointer to that
    // position. Spaces separate the frames in which the game sees the input.
    [Theory]
    [InlineData("1du", "1du")]
    [InlineData("1dudu", "1du du")] // a double click within one frame
    [InlineData("1d2u3", "1d 2u 3")] // each click keeps the pointer position at which it was made
    [InlineData("123d", "3d")]
    [InlineData("DUDU", "DU DU")]
    [InlineData("DdUuD", "duDU D")]
    [InlineData("1dududududu", "1du")] // with so many clicks, the game gets all of them in the same frame
    public void Quick_inputs_are_spread_over_several_frames(string done, string seen)
    {
        using var game = GameHost.Start();
        var (acts, frames) = (new InputQueue(), new List<string>());
        foreach (var act in done)
            if (char.IsDigit(act)) acts.MovePointer(new(act - '0'));
            else if (char.IsUpper(act)) acts.ChangeKey(Key.Space, isDown: act == 'D');
            else acts.ChangePointer(0, isDown: act == 'd');
        for (var (frame, last) = (0, 0f); frame < 4; frame++, last = Controls.Pointer.X)
        {
            acts.SendTo(game);
            game.Advance(0.01, frame: 0.01);
            var place = Controls.Pointer.X == last ? "" : $"{Controls.Pointer.X}";
            var button = (Controls.PointerWentDown() ? "d" : "") + (Controls.PointerWentUp() ? "u" : "");
            var key = (Controls.WentDown(Key.Space) ? "D" : "") + (Controls.WentUp(Key.Space) ? "U" : "");
            frames.Add(place + button + key);
        }
        Assert.Equal(seen, string.Join(' ', frames).Trim());
    }
}
