namespace Fenwaith.Game;

/// <summary>Begins a run with the player's profile, once. Every scene that the game can begin with has one.</summary>
public sealed class ProfileLoader : Component
{
    public override void Created()
    {
        if (AppManager.IsAppFreshlyStarted) AppManager.OnAppStart();
    }
}
