namespace Fenwaith.Engine;

/// <summary>Input from the player. The platform passes it on through these members, and tests type and click through them too.</summary>
public sealed partial class GameHost
{
    public void Press(Key key) => Controls.Press(key);
    public void Release(Key key) => Controls.Release(key);

    /// <summary>Characters for the text entry that has the focus.</summary>
    public void Type(string text) => Controls.Type(text);

    /// <param name="to">Logical pixels from the lower left corner.</param>
    public void MovePointer(Vector2 to) => Controls.MovePointer(to);

    /// <summary>Movement of a captured pointer, in pixels, y up.</summary>
    public void MoveCapturedPointer(Vector2 by) => Controls.MoveCapturedPointer(by);

    public void PressPointer(int button = 0) => Controls.PressPointer(button);
    public void ReleasePointer(int button = 0) => Controls.ReleasePointer(button);

    /// <summary>Puts another finger down, or moves it. The first finger, 0, is the pointer.</summary>
    /// <param name="finger">1 or higher.</param>
    /// <param name="at">Logical pixels from the lower left corner.</param>
    public void Touch(int finger, Vector2 at) => Fingers.PutDown(finger, at);
    public void LiftFinger(int finger) => Fingers.Lift(finger);

    /// <summary>Scrolls by notches of the mouse wheel, positive away from the player.</summary>
    public void Scroll(float turns) => Controls.Scroll(turns);

    /// <summary>The window has a new size in pixels.</summary>
    public void Resize(int width, int height) => Screen.Resize(width, height);

    /// <summary>The window has got or lost the input focus.</summary>
    public void SetFocus(bool has) => Passes.NotifyFocus(has);

    /// <summary>The window was minimised or restored.</summary>
    public void SetPaused(bool on) => Passes.NotifyPause(on);

    /// <summary>Moves the pointer to a live widget and clicks its centre.</summary>
    public void Tap(string widgetNode)
    {
        var node = Scenes.Find(widgetNode) ?? throw new ArgumentException($"There is no live node \"{widgetNode}\" to tap.");
        MovePointer(default); // a button that the pointer has moved to can be pressed at once
        Advance(1 / 60.0); // the pointer only finds widgets after their layout
        MovePointer((node.Area.Corner(0) + node.Area.Corner(2)) / 2);
        PressPointer();
        Advance(1 / 60.0);
        ReleasePointer();
        Advance(1 / 60.0);
    }
}
