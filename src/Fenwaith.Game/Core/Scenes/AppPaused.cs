namespace Fenwaith.Game;

/// <summary>Saves the profile when the player switches to another program, and compares it after a long absence.</summary>
public sealed class AppPaused : Component
{
    public float timeWhenNotRestoreBackup { get; set; } = 300; // seconds before the profile is compared again

    private DateTime _pauseTime;

    public override void OnFocusChanged(bool hasFocus) => OnPauseChanged(!hasFocus);

    public override void OnPauseChanged(bool isPaused)
    {
        if (isPaused) _pauseTime = Clock.Local;
        if (!BackEndManager.Session.IsSignedIn) return;
        if (isPaused) SaveProfile(BackEndManager.Instance);
        else CompareAfterLongAbsence(BackEndManager.Instance);
    }

    private static void SaveProfile(BackEndManager? backEnd)
    {
        if (backEnd is { IsPurchaseOpen: true }) return;
        Log.Info("App paused Save backend");
        UserSettings.Instance.Store.Save();
        // Until the profile has been compared with the server's copy, an upload could replace a better one.
        if (BackEndManager.Session.IsProfileCompared) backEnd?.Profiles.Backup();
    }

    private void CompareAfterLongAbsence(BackEndManager? backEnd)
    {
        var comparisonTime = _pauseTime.AddSeconds(timeWhenNotRestoreBackup);
        Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"TimeToPause {_pauseTime}  ActualTime {Clock.Local}  pomTime {comparisonTime}"));
        if (comparisonTime >= Clock.Local || backEnd is not { IsPurchaseOpen: false }) return;
        Log.Info("App paused SyncWithBackend");
        backEnd.ProfileComparison.CompareAgain();
    }
}
