namespace Fenwaith.Game;

/// <summary>
/// Saves the profile when the player switches to another program, and compares it with the server's copy after a long absence.
/// </summary>
public sealed class AppPaused : Component
{
    /// <summary>Seconds of absence after which the profile is compared with the server's copy.</summary>
    public float timeWhenNotRestoreBackup { get; set; } = 300;

    private bool _isPaused;
    private DateTime _pausedAt;

    public override void FocusChanged(bool hasFocus) => SetPaused(!hasFocus);
    public override void PauseChanged(bool isPaused) => SetPaused(isPaused);

    private void SetPaused(bool isPaused)
    {
        _isPaused = isPaused;
        ChangeAppState();
    }

    private void ChangeAppState()
    {
        if (_isPaused) _pausedAt = Clock.Local;
        if (!UserAccount.Instance.IsLogin) return;
        var server = BackEndManager.Instance;
        if (_isPaused)
        {
            if (server is { IsBuyProduct: true }) return;
            FWDebug.Log("App paused Save backend");
            UserSettings.Instance.daoManager.SavePreferencNow();
            // Until the profile has been compared with the server's copy, an upload could replace a better one.
            if (server is { IsBestBackupUploaded: true }) server.BackupAccount();
            return;
        }
        var limit = _pausedAt.AddSeconds(timeWhenNotRestoreBackup);
        FWDebug.Log(string.Create(CultureInfo.InvariantCulture,
            $"TimeToPause {_pausedAt}  ActualTime {Clock.Local}  pomTime {limit}"));
        if (limit >= Clock.Local || server is not { IsBuyProduct: false }) return;
        FWDebug.Log("App paused SyncWithBackend");
        server.CompareProfileAgain();
    }
}
