namespace Fenwaith.Game;

/// <summary>A button that acts when the finger that pressed it is lifted on it: whoever slips off has changed his mind.</summary>
public abstract class GuiButton : Component
{
    public override void Created()
    {
        if (Node.Get<Button>() is not { } button) return;
        button.Pressed = OnPress;
        button.Clicked = OnRelease;
    }

    public virtual void OnPress() { }
    public virtual void OnRelease() { }
}
