namespace Fenwaith.Engine;

// Player input. The platform reports it through these methods, and tests use them to type and click.
public sealed partial class GameHost
{
    public void Press(Key key) => Controls.Input.Press(key);
    public void Release(Key key) => Controls.Input.Release(key);

    /// <summary>Types characters into the focused text entry.</summary>
    public void Type(string text) => Controls.Input.Type(text);

    /// <param name="position">Logical pixels from the lower left corner.</param>
    public void MovePointer(Vector2 position) => Controls.Input.MovePointer(position);

    /// <summary>Reports movement of a captured pointer in pixels, with y pointing up.</summary>
    public void MoveCapturedPointer(Vector2 delta) => Controls.Input.MoveCapturedPointer(delta);

    public void PressPointer(int button = 0) => Controls.Input.PressPointer(button);
    public void ReleasePointer(int button = 0) => Controls.Input.ReleasePointer(button);

    /// <summary>Reports that another finger touches the screen, or has moved. Finger 0 is the pointer.</summary>
    /// <param name="finger">1 or higher.</param>
    /// <param name="position">Logical pixels from the lower left corner.</param>
    public void Touch(int finger, Vector2 position) => Controls.Input.TouchScreen.BeginTouch(finger, position);
    public void LiftFinger(int finger) => Controls.Input.TouchScreen.EndTouch(finger);

    /// <summary>Reports by how many notches the mouse wheel was turned; positive is away from the player.</summary>
    public void Scroll(float notches) => Controls.Input.Scroll(notches);
    public void Resize(int width, int height) => Screen.Resize(width, height);
    public void SetFocus(bool hasFocus) => UpdatePasses.NotifyFocus(hasFocus);
    public void SetPaused(bool isPaused) => UpdatePasses.NotifyPause(isPaused);
}
