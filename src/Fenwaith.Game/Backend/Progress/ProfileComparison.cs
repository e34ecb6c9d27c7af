namespace Fenwaith.Game;

/// <summary>
/// Compares the player's profile with the server's copy. The one with more progress wins. If their progress is equal, the newer one wins.
/// The server remembers which device last changed its copy, and the profile lists all devices whose changes it contains. If the device
/// isn't in that list, the server's copy contains changes that the profile lacks.
/// </summary>
/// <param name="isMenuOpen">Whether the player is in the menu. Only there, the profile is compared without a change of scene.</param>
internal sealed class ProfileComparison(
    ServerRequests requests, ServerSession session, ProfileUploads uploads, UserSettings profile, Func<bool> isMenuOpen)
{
    /// <summary>Value of each number field for an empty profile, which is always worse than the server's copy.</summary>
    private const int EmptyProfileValue = -1;

    /// <summary>Raised when the profile has been compared with the server's copy, which may have replaced it.</summary>
    public event Action? Compared;

    /// <summary>Compares the profiles if that is necessary. Called after each sign-in and whenever a scene starts.</summary>
    public void Compare()
    {
        var isOrderPending = session.UnsentData.PendingOrders.Count > 0; // CoinOrders starts the comparison after the order
        if (session.State != LoginState.ComparingProfiles || isOrderPending) return;
        if (requests.IsPending(Endpoints.CompareProfile)) return;
        var deviceName = ServerSession.CreateDeviceName();
        requests.Send(Endpoints.CompareProfile, new(deviceName)
        {
            { ProfileKeys.Vasks, profile.RankPoints },
            { ProfileKeys.Coins, profile.Coins },
            { ProfileKeys.Golds, profile.Golds },
            { ProfileKeys.XP, profile.XP },
            { "prt", profile.OwnedVehicles.Count },
            { "weapons", profile.OwnedWeapons.Count },
            { "tupg", profile.OwnedVehicles.SumUpgradeLevels() },
            { "wupg", profile.OwnedWeapons.SumUpgradeLevels() },
            { "platbat", profile.Premium.Battles },
            { "has", profile.IncludedDevices.Names },
        }, reply => HandleReply(reply, deviceName), retryType: RetryableRequest.Comparison);
    }

    /// <summary>Compares the profiles now if the player is in the menu. Elsewhere, the next scene does this.</summary>
    public void CompareInMenu()
    {
        if (isMenuOpen()) Compare();
    }

    /// <summary>Compares the profiles again, because the player may have continued on another device.</summary>
    public void CompareAgain()
    {
        if (requests.IsAccountChanging) return; // the profile of the new account will be compared anyway
        session.RequireComparison();
        CompareInMenu();
    }

    /// <summary>Requests the server's copy by comparing it with an empty profile. The real one then has to be compared again.</summary>
    public HttpRequest RequestServerCopy()
    {
        RequestForm form = new(ServerSession.CreateDeviceName());
        var numberFields = Endpoints.CompareProfile.Fields.Where(static field => field.Kind == FieldKind.Int);
        foreach (var field in numberFields) form.Add(field.Name, EmptyProfileValue);
        return session.RequestSender.Post(Endpoints.CompareProfile, form);
    }

    /// <param name="serverCopy">The server's copy if it is better. Otherwise empty.</param>
    private void HandleReply(string serverCopy, string deviceName)
    {
        if (session.State != LoginState.ComparingProfiles) return; // the player has since signed in again or been signed out
        session.CompleteComparison(deviceName);
        var isOwnProfileKept = serverCopy == "";
        var hasToUpload = isOwnProfileKept && uploads.HasUnsentChanges; // checked first, because adding the device is a change too
        if (!isOwnProfileKept) ReplaceProfile(session.Login.Cipher.Decrypt(serverCopy) ?? "");
        profile.IncludedDevices.Add(deviceName);
        if (hasToUpload) uploads.Upload();
        Compared?.Invoke();
    }

    private void ReplaceProfile(string json)
    {
        profile.Store.SaveBackup();
        // An old copy may contain a former name of the player, so use the account's current one.
        if (profile.Backup.TryRestore(json)) profile.PlayerName = session.AccountName;
        profile.OwnedVehicles.Add(Tanks.StarterId);
    }
}
