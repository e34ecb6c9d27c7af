/*
 * Checks how touches are reported frame by frame and how they press a button. The mouse pointer
 * appears as finger 0 beside real fingers. AdvanceAndDescribe runs a single frame and returns the
 * touches as text, because a second frame would already turn "Began" into "Resting".
 */
namespace Fenwaith.Tests;

public sealed class TouchInputTests
{
    private static string DescribeTouches() =>
        string.Join(", ", Controls.Touches.ToArray().Select(static touch => $"{touch.Finger} {touch.Phase}"));

    [Fact]
    public void Touches_are_reported_from_start_to_end_and_press_buttons()
    {
        using var game = GameHost.Start();
        List<string> buttonEvents = [];
        var button = new Button
        {
            Pressed = () => buttonEvents.Add("down"),
            Released = () => buttonEvents.Add("up"),
            Clicked = () => buttonEvents.Add("click"),
        };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), new Node("A") { button } });
        game.Advance(0.02);

        game.MovePointer(new(100, 100));
        game.PressPointer();
        Assert.Equal("0 Began", AdvanceAndDescribe());
        game.Touch(3, new(800, 450));
        Assert.Equal("0 Resting, 3 Began", AdvanceAndDescribe());
        // Finger 3 touched the centre of the screen, where the button is, and the touch remembers
        // the widget it started on.
        Assert.Equal("A", Controls.Touches[1].StartWidget?.Node.Name);
        game.MovePointer(new(130, 100));
        Assert.Equal("0 Moved, 3 Resting", AdvanceAndDescribe());
        Assert.Equal(new(30, 0), Controls.Touches[0].Delta);
        game.ReleasePointer();
        game.LiftFinger(3);
        game.Touch(3, new(20, 20)); // the finger touches again before a frame has processed the release
        Assert.Equal("0 Ended, 3 Ended", AdvanceAndDescribe());
        game.LiftFinger(3);
        // The quick second touch is not lost: its start and end wait for frames of their own,
        // although the finger has already been lifted again.
        Assert.Equal("3 Began", AdvanceAndDescribe());
        Assert.Equal("3 Ended", AdvanceAndDescribe());
        Assert.Equal("", AdvanceAndDescribe());
        Assert.Equal(["down", "up"], buttonEvents); // no click, because the finger was no longer above the button

        // While the pointer is captured, pressing it must not create a touch.
        Controls.IsPointerCaptured = true;
        game.PressPointer();
        Assert.Equal("", AdvanceAndDescribe());

        string AdvanceAndDescribe()
        {
            game.Advance(0.02, frameSeconds: 0.02);
            return DescribeTouches();
        }
    }
}
