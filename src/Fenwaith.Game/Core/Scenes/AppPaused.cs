namespace Fenwaith.Game;

/// <summary>
/// Saves the profile when the player switches to another program, and compares it with the server's copy after a long absence.
/// </summary>
public sealed class AppPaused : Component
{
    /// <summary>Seconds of absence after which the profile is compared with the server's copy.</summary>
    public float timeWhenNotRestoreBackup { get; set; } = 300;

    private bool _isPaused;
    private DateTime _pauseTime;

    public override void OnFocusChanged(bool hasFocus) => SetPaused(!hasFocus);
    public override void OnPauseChanged(bool isPaused) => SetPaused(isPaused);

    private void SetPaused(bool isPaused)
    {
        _isPaused = isPaused;
        ChangeAppState();
    }

    private void ChangeAppState()
    {
        if (_isPaused) _pauseTime = Clock.Local;
        if (!UserAccount.Instance.IsLogin) return;
        var backEnd = BackEndManager.Instance;
        if (_isPaused)
        {
            if (backEnd is { IsBuyProduct: true }) return;
            Log.Info("App paused Save backend");
            UserSettings.Instance.daoManager.SavePreferencNow();
            // Until the profile has been compared with the server's copy, an upload could replace a better one.
            if (backEnd is { IsBestBackupUploaded: true }) backEnd.Profiles.Backup();
            return;
        }
        var comparisonTime = _pauseTime.AddSeconds(timeWhenNotRestoreBackup);
        Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"TimeToPause {_pauseTime}  ActualTime {Clock.Local}  pomTime {comparisonTime}"));
        if (comparisonTime >= Clock.Local || backEnd is not { IsBuyProduct: false }) return;
        Log.Info("App paused SyncWithBackend");
        backEnd.Profiles.CompareAgain();
    }
}
