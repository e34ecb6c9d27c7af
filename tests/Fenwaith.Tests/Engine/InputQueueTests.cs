namespace Fenwaith.Tests;

public sealed class InputQueueTests
{
    // In the test data, "d" presses the mouse button and "u" releases it. "D" and "U" do the same with the Space key. A digit moves the
    // pointer to that position. Spaces separate the frames in which the game sees the input.
    [Theory]
    [InlineData("1du", "1du")]
    [InlineData("1dudu", "1du du")] // a double click within one frame
    [InlineData("1d2u3", "1d 2u 3")] // each click keeps the pointer position at which it was made
    [InlineData("123d", "3d")]
    [InlineData("DUDU", "DU DU")]
    [InlineData("DdUuD", "duDU D")]
    [InlineData("1dududududu", "1du")] // with so many clicks, the game gets all of them in the same frame
    public void Quick_inputs_are_spread_over_several_frames(string inputs, string expectedFrames)
    {
        using var game = GameHost.Start();
        var (inputQueue, observedFrames) = (new InputQueue(), new List<string>());
        foreach (var inputEvent in inputs)
            if (char.IsDigit(inputEvent)) inputQueue.MovePointer(new(inputEvent - '0'));
            else if (char.IsUpper(inputEvent)) inputQueue.QueueKeyChange(Key.Space, isDown: inputEvent == 'D');
            else inputQueue.QueueButtonChange(0, isDown: inputEvent == 'd');
        for (var (frameIndex, lastX) = (0, 0f); frameIndex < 4; frameIndex++, lastX = Controls.Pointer.X)
        {
            inputQueue.SendToGame(game);
            game.Advance(0.01, frameSeconds: 0.01);
            var pointerEvent = Controls.Pointer.X == lastX ? "" : $"{Controls.Pointer.X}";
            var buttonEvents = (Controls.PointerWentDown() ? "d" : "") + (Controls.PointerWentUp() ? "u" : "");
            var keyEvents = (Controls.WentDown(Key.Space) ? "D" : "") + (Controls.WentUp(Key.Space) ? "U" : "");
            observedFrames.Add(pointerEvent + buttonEvents + keyEvents);
        }
        Assert.Equal(expectedFrames, string.Join(' ', observedFrames).Trim());
    }
}
