namespace Fenwaith.Game;

/// <summary>
/// Compares the player's profile with the server's copy. The one with more progress wins. If their progress is equal, the newer one wins.
/// The server remembers which device last changed its copy, and the profile lists all devices whose changes it contains. If the player has
/// fought a battle on another computer, that one isn't in the list, so the server's copy is newer.
/// </summary>
/// <param name="isMenuOpen">Whether the player is in the menu. Only there, the profile is compared without a change of scene.</param>
internal sealed class ProfileComparison(
    ServerRequests requests, ServerSession session, ProfileUploads uploads, UserSettings profile, Func<bool> isMenuOpen)
{
    /// <summary>Stands for an empty profile in each number field. Such a profile is always worse than the server's copy.</summary>
    private const int EmptyProfileValue = -1;

    /// <summary>Raised when the profile has been compared with the server's copy, which may have replaced it.</summary>
    public event Action? Compared;

    /// <summary>Compares the profiles if that is due. Called after each sign-in and whenever a scene starts.</summary>
    public void CompareIfDue()
    {
        if (session.State != LoginState.ComparingProfiles || requests.IsPending(Endpoints.CompareProfile)) return;
        if (session.UnsentData.PendingOrders.Count > 0) return; // CoinOrders starts the comparison after the order
        var deviceName = ServerSession.CreateDeviceName();
        requests.Send(Endpoints.CompareProfile, new(deviceName) // see Endpoints for the names of the fields
        {
            { ProfileKeys.RankPoints, profile.RankPoints },
            { ProfileKeys.Coins, profile.Coins },
            { ProfileKeys.Gold, profile.Gold },
            { ProfileKeys.XP, profile.Experience },
            { "prt", profile.OwnedVehicles.Count },
            { "weapons", profile.OwnedWeapons.Count },
            { "tupg", profile.OwnedVehicles.SumUpgradeLevels() },
            { "wupg", profile.OwnedWeapons.SumUpgradeLevels() },
            { "platbat", profile.Premium.Battles },
            { "has", profile.IncludedDevices.Names },
        }, reply => HandleReply(reply, deviceName), retryType: RetryableRequest.Comparison);
    }

    /// <summary>Compares the profiles if that is due and the player is in the menu. Elsewhere, the next scene does this.</summary>
    public void CompareInMenu()
    {
        if (isMenuOpen()) CompareIfDue();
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

    /// <param name="betterCopy">The server's copy if it is better than the player's profile. Otherwise empty.</param>
    private void HandleReply(string betterCopy, string deviceName)
    {
        if (session.State != LoginState.ComparingProfiles) return; // the player has since signed in again or been signed out
        session.CompleteComparison(deviceName);
        if (betterCopy == "") KeepProfile(deviceName);
        else ReplaceProfile(session.Login.Cipher.Decrypt(betterCopy) ?? "", deviceName);
        Compared?.Invoke();
    }

    private void KeepProfile(string deviceName)
    {
        var hasToUpload = uploads.HasUnsentChanges; // checked first, because adding the device is a change too
        profile.IncludedDevices.Add(deviceName);
        if (hasToUpload) uploads.Upload();
    }

    private void ReplaceProfile(string json, string deviceName)
    {
        profile.Store.SaveBackup();
        // An old copy may contain a former name of the player, so use the account's current one.
        if (profile.Backup.TryRestore(json)) profile.PlayerName = session.AccountName;
        profile.OwnedVehicles.Add(Tanks.StarterId); // every player owns this vehicle
        profile.IncludedDevices.Add(deviceName);
    }
}
