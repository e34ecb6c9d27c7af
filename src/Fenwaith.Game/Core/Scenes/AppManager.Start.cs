using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Prepares the profile when the game starts and when the player has signed in.</summary>
public static partial class AppManager
{
    /// <summary>Preference key of the name under which the player last signed in.</summary>
    internal const string NickPreferenceKey = ProfileKeys.AccountName;

    /// <summary>Initialises the game. Called once per run, as soon as the profile can be used.</summary>
    public static void OnAppStart()
    {
        if (!ExternalServices.SocialNetwork.IsStarted) ExternalServices.SocialNetwork.Start(OnInitComplete);
        IsAppFreshlyStarted = false;
        Dice.Seed(Environment.TickCount);
        ResolveFirstStartEver();
        VehicleBoosters.RefillUsedBoosters();
        ExceptionHandler.Setup();
    }

    public static void OnInitComplete() => ExternalServices.SocialNetwork.AppActivated();

    /// <summary>
    /// Gives a new player their first vehicle and some coins. An existing profile is kept, even if it is damaged or the player isn't signed
    /// in.
    /// </summary>
    public static void ResolveFirstStartEver()
    {
        IsFirstStartEver = Preferences.GetText(NickPreferenceKey) == "" || !ServerLogin.HasCredentials;
        var isNewPlayer = IsFirstStartEver && UserSettings.Instance.daoManager.IsNewProfile;
        UserSettings.Instance.OwnedVehicles.Add(TankManager.AlwaysUnlockedTankId); // every player owns this vehicle
        if (isNewPlayer) UserSettings.Instance.SaveStartingValue();
    }

    public static void OnLoggedIn()
    {
        BackEndManager.Instance?.OnLoggedIn();
        var name = UserManager.Instance.StorePlayerName();
        if (Preferences.GetText(NickPreferenceKey) == "") Preferences.Set(NickPreferenceKey, name);
    }

    public static void PurchaseTestTank()
    {
        foreach (var tankId in testTank) UserSettings.Instance.OwnedVehicles.MarkAsOwned(tankId);
    }

    public static int BonusCoins => UserSettings.Instance.LastBonusDateHour < AppConstant.NewsDateHour ? AppConstant.bonusCoins : 0;

    public static void ClearBonusCoins()
    {
        UserSettings.Instance.LastBonusDateHour = AppConstant.NewsDateHour;
        AppConstant.bonusCoins = 0;
    }
}
