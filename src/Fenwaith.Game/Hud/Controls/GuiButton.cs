namespace Fenwaith.Game;

/// <summary>A button that acts on release. Players who change their mind can slide their finger off it.</summary>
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
