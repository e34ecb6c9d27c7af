using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Prepares the profile when the game starts and when the player has signed in.</summary>
public static class GameStart
{
    /// <summary>Initialises the game. Called once per run, as soon as the profile can be used.</summary>
    public static void Prepare()
    {
        if (!ExternalServices.SocialNetwork.IsStarted)
            ExternalServices.SocialNetwork.Start(static () => ExternalServices.SocialNetwork.AppActivated());
        AppManager.IsAppFreshlyStarted = false;
        Dice.Seed(Environment.TickCount);
        PrepareProfile();
        new UsedBoosters(UserSettings.Instance).Refill();
        ExceptionHandler.Setup();
    }

    /// <summary>
    /// Gives a new player their first vehicle and some coins. An existing profile is kept, even if it is damaged or the player isn't signed
    /// in.
    /// </summary>
    public static void PrepareProfile()
    {
        var profile = UserSettings.Instance;
        BackEndManager.Session.NeedsAccount = Preferences.GetText(ProfileKeys.AccountName) == "" || !ServerLogin.HasCredentials;
        var isNewPlayer = BackEndManager.Session.NeedsAccount && profile.daoManager.IsNewProfile;
        profile.OwnedVehicles.Add(TankManager.AlwaysUnlockedTankId); // every player owns this vehicle
        if (isNewPlayer) profile.SaveStartingValue();
    }

    public static void CompleteSignIn()
    {
        BackEndManager.Instance?.OnLoggedIn();
        var name = UserManager.Instance.StorePlayerName();
        if (Preferences.GetText(ProfileKeys.AccountName) == "") Preferences.Set(ProfileKeys.AccountName, name);
    }
}
