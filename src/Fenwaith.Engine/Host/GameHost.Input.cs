namespace Fenwaith.Engine;

/// <summary>What comes in from the player: the platform passes it on, and a test types and clicks through the same members.</summary>
public sealed partial class GameHost
{
    public void Press(Key key) => Controls.Press(key);
    public void Release(Key key) => Controls.Release(key);

    /// <summary>Characters for the text entry that has the focus.</summary>
    public void Type(string text) => Controls.Type(text);

    /// <param name="to">Pixels of the logical screen, from the lower left corner.</param>
    public void MovePointer(Vector2 to) => Controls.MovePointer(to);

    /// <summary>Movement of a captured pointer, in pixels, y up.</summary>
    public void TurnPointer(Vector2 by) => Controls.TurnPointer(by);

    public void PressPointer(int button = 0) => Controls.PressPointer(button);
    public void ReleasePointer(int button = 0) => Controls.ReleasePointer(button);

    /// <summary>Puts another finger down or moves it. The first one, 0, is the pointer.</summary>
    /// <param name="finger">From 1.</param>
    /// <param name="at">Pixels of the logical screen, from the lower left corner.</param>
    public void Touch(int finger, Vector2 at) => Fingers.Put(finger, at);
    public void Lift(int finger) => Fingers.Lift(finger);

    /// <summary>Turns of the wheel, away from the player positive.</summary>
    public void Scroll(float turns) => Controls.Scroll(turns);

    /// <summary>The window has that size in pixels.</summary>
    public void Resize(int width, int height) => Screen.Follow(width, height);

    /// <summary>The program got or lost the input focus.</summary>
    public void Focus(bool has) => Passes.TellFocus(has);

    /// <summary>The program was put aside or taken up again.</summary>
    public void Pause(bool on) => Passes.TellPause(on);

    /// <summary>Goes to a live widget and clicks its middle, a frame down and a frame up.</summary>
    public void Tap(string widgetNode)
    {
        var node = Scenes.Find(widgetNode) ?? throw new ArgumentException($"There is no live node \"{widgetNode}\" to tap.");
        MovePointer(default); // what a hand has moved to is pressed at once
        Advance(1 / 60.0); // the layout must stand before a pointer finds anything
        MovePointer((node.Area.Corner(0) + node.Area.Corner(2)) / 2);
        PressPointer();
        Advance(1 / 60.0);
        ReleasePointer();
        Advance(1 / 60.0);
    }
}
