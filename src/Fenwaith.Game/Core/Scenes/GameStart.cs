namespace Fenwaith.Game;

/// <summary>Prepares the profile when the game starts and when the player has signed in.</summary>
public static class GameStart
{
    static GameStart() => GameHost.GameStarting += static () => IsDone = false;

    public static bool IsDone { get; private set; }

    /// <summary>Initialises the game. Called once per run, as soon as the profile can be used.</summary>
    public static void Prepare()
    {
        if (!ExternalServices.SocialNetwork.IsStarted)
            ExternalServices.SocialNetwork.Start(static () => ExternalServices.SocialNetwork.AppActivated());
        IsDone = true;
        Dice.Seed(Environment.TickCount);
        PrepareProfile();
        new UsedBoosters(UserSettings.Instance, UserManager.Instance.Wallet, Registry<BackEndManager>.NewestComponent).Refill();
        ExceptionHandler.Setup();
    }

    /// <summary>Gives a new player their first vehicle and some coins. An existing profile is kept, even if it is damaged.</summary>
    public static void PrepareProfile()
    {
        var profile = UserSettings.Instance;
        var session = BackEndManager.Session;
        session.NeedsAccount = session.AccountName == "" || !session.Login.HasCredentials;
        var isNewPlayer = session.NeedsAccount && profile.Store.IsNewProfile;
        profile.OwnedVehicles.Add(Tanks.StarterId); // every player owns this vehicle
        if (isNewPlayer) SaveInitialValues(profile);
    }

    /// <summary>Starts a new profile with this machine's options. If the account already has a profile, it's loaded later.</summary>
    internal static void StartNewProfile(UserSettings profile)
    {
        var store = profile.Store;
        var isSoundOn = SoundSetting.IsOn;
        var keptKeys = ProfileKeys.Options.Where(store.IsSet);
        var keptOptions = keptKeys.Select(key => (Key: key, Text: store.ReadString(key, ""))).ToList();

        store.DeleteAll(); // also deletes the preferences, such as the sound setting

        SoundSetting.IsOn = isSoundOn;
        SaveInitialValues(profile);
        foreach (var (key, text) in keptOptions) store.WriteString(key, text);
        profile.OwnedVehicles.Add(Tanks.StarterId);
        GamePropertiesManager.RestorePrevious();
    }

    /// <summary>Stores the options, the selected vehicles and the balance with which a new player starts.</summary>
    internal static void SaveInitialValues(UserSettings profile)
    {
        // The profile's file has its entries in this order.
        profile.Options.SaveInitialValues();
        profile.HelpPointers = UserSettings.AllHelpPointersMask;
        profile.SelectedTankId = Tanks.StarterId;
        profile.Selection.ModernVehicleId = Tanks.StarterId; // each era has its own selection
        profile.Options.VoiceLanguage = TextLanguages.English;
        profile.Premium.End();
        profile.Options.IsAimAssistOn = false;
        profile.Options.AimAssist = PlayerOptions.DefaultAimAssist;
        new Wallet(profile).SetStartBalance(Wallet.StartCoins, Wallet.StartGold);
    }
}

/// <summary>Prepares the game, once per run. Every scene in which the game can start has this component.</summary>
public sealed class ProfileLoader : Component
{
    public override void OnCreated()
    {
        if (!GameStart.IsDone) GameStart.Prepare();
    }
}
