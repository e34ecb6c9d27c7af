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

public sealed class MenuButton(PlayerCommands commands) : GuiButton
{
    public override void OnRelease() => commands.OpenMenu();
}

public sealed class SniperButton(PlayerCommands commands) : GuiButton
{
    public override void OnRelease() => commands.ToggleSniperView();
}

/// <summary>The corners of the list of quick chat messages on touch screens, in pixels.</summary>
public sealed class ChatButtonsRectangle : Component
{
    public Vector2 topLeftCorner => Node.Area.TopLeft;
    public Vector2 bottomRightCorner => Node.Area.BottomRight;
}
