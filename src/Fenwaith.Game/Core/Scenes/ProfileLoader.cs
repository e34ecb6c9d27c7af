namespace Fenwaith.Game;

/// <summary>Initialises the run with the player's profile, once. Every scene in which the game can start has one.</summary>
public sealed class ProfileLoader : Component
{
    public override void Created()
    {
        if (AppManager.IsAppFreshlyStarted) AppManager.OnAppStart();
    }
}
