namespace Fenwaith.Game;

/// <summary>Switches between the normal view and the sniper view.</summary>
public sealed class SniperButton(PlayerCommands commands) : GuiButton
{
    public override void OnRelease() => commands.ToggleSniperView();
}
