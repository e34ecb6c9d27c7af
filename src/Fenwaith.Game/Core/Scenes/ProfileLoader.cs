namespace Fenwaith.Game;

/// <summary>Loads the profile, once a run. Every scene that the game can begin with has one, or a battle's rewards would be lost.</summary>
public sealed class ProfileLoader : Component
{
    public override void Created()
    {
        if (!AppManager.IsAppFreshlyStarted) return;
        UserSettings.Instance.daoManager.LoadPreferenc();
        AppManager.OnAppStart();
    }
}
