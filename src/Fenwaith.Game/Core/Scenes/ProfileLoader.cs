namespace Fenwaith.Game;

/// <summary>
/// Initialises the game with the player's profile, once per run. Every scene in which the game can start has this component.
/// </summary>
public sealed class ProfileLoader : Component
{
    public override void OnCreated()
    {
        if (!GameStart.IsDone) GameStart.Prepare();
    }
}
