namespace Fenwaith.Game;

/// <summary>A button that acts when it's released. Players can cancel by sliding their finger off the button.</summary>
public abstract class GuiButton : Component
{
    public override void OnCreated()
    {
        if (Node.Get<Button>() is not { } button) return;
        button.Pressed = OnPress;
        button.Clicked = OnRelease;
    }

    public virtual void OnPress() { }
    public virtual void OnRelease() { }
}
