using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The common code of all requests. It adds the fields that identify the sender, handles the reply, and repeats requests that must not get
/// lost.
/// </summary>
public sealed partial class BackEndManager
{
    private const double RateLimitRetrySeconds = 3;
    private const int MaxTries = 5;

    private static HttpRequest? _lastUpload, _lastLogin;
    private static string _deviceName = CreateDeviceName();
    private readonly List<(Script Script, (string, int) Sender)> _pendingRequests = [];

    /// <summary>Public id of this machine's sign-in. Knowing it doesn't give access to the account.</summary>
    public static string GetAccountId() => ServerLogin.Secret?.Name ?? "";

    /// <summary>
    /// Identifies the current sign-in. The id alone isn't enough: this machine gets its old id back after the player has been signed in on
    /// another one, where the account may have changed.
    /// </summary>
    private static (string Id, int TimesEntered) Sender => (GetAccountId(), _signInCount);

    /// <summary>Whether this scene has a pending request to this script for the current player.</summary>
    private bool IsRequestPending(Script script) => _pendingRequests.Contains((script, Sender));

    /// <param name="own">Fields that only this request has, or whose values differ from the usual ones.</param>
    /// <param name="answered">Called with the trimmed reply.</param>
    /// <param name="failed">Called if there is no reply.</param>
    /// <param name="repeat">What to send later if this request gets lost.</param>
    /// <param name="tooOften">Called if the server's rate limit is exceeded. If null, the request is retried instead.</param>
    private Routine StartRequest(
        Script script, PostParams own, Action<string>? answered = null, Action? failed = null,
        Transmission repeat = Transmission.None, Action? tooOften = null) =>
        Begin(Send(script, own, answered, failed, repeat, tooOften));

    private IEnumerator<Wait> Send(
        Script script, PostParams own, Action<string>? answered, Action? failed, Transmission repeat, Action? tooOften)
    {
        var isOfAccount = script.Refusal != Refusal.None;
        // Before the first sign-in, there is no account to change. The first upload of the account will include all changes until then.
        if (!GameServer.HasBackEnd || isOfAccount && (ServerLogin.Secret == null || !State.CanSend(SentData.Change))) yield break;
        var asked = (Script: script, Sender);
        _pendingRequests.Add(asked);
        // The first request starts the server in this process. That has to wait until the first frame has been drawn.
        if (!UserAccount.Instance.IsLogin) yield return Wait.Drawn();
        while (!GameServer.HasAddress) yield return Wait.Frames(1);
        if (IsFromBefore()) yield break;
        var device = _deviceName;
        var request = Post(script, own);
        yield return Wait.For(request);
        for (var tries = 1; request.IsRateLimited && tooOften == null && tries < MaxTries; tries++)
        {
            yield return Wait.Seconds(RateLimitRetrySeconds);
            if (IsFromBefore()) yield break;
            request = Post(script, own);
            yield return Wait.For(request);
        }
        if (IsFromBefore()) yield break;
        _pendingRequests.Remove(asked);
        CheckServerTrust(request);
        if (request.IsRateLimited && tooOften != null)
        {
            tooOften();
            yield break;
        }
        if (request.Error != "")
        {
            FWDebug.LogError($"{script.File} error:{request.Error}");
            _unsent.Add(repeat);
            failed?.Invoke();
            yield break;
        }
        if (request.Text == Answers.CompareFirst && device == _deviceName) // otherwise the profiles have been compared in the meantime
        {
            _unsent.MarkProfileUnsent();
            CompareProfileAgain();
        }
        if (request.Text == Answers.WrongSender) RequestRefusalReason();
        answered?.Invoke(request.Text.Trim());

        // True if the player has signed in again in the meantime. The request may then belong to another account.
        bool IsFromBefore() => isOfAccount && asked.Sender != Sender;
    }

    /// <summary>
    /// Shows a message if a server that was trusted before can't prove its identity. The message isn't repeated for the next requests,
    /// because a text in the menu explains why the player isn't signed in.
    /// </summary>
    private static void CheckServerTrust(HttpRequest request)
    {
        var isNew = request.IsNotTrusted && IsServerTrusted;
        IsServerTrusted = !request.IsNotTrusted;
        if (isNew && MenuManager.Instance != null) WindowManager.ShowWindowSystemMessage()?.SetLabelUnknownServer();
    }

    /// <param name="isInTurn">Whether the request is sent after all earlier uploads and before all later ones.</param>
    private static HttpRequest Post(Script script, PostParams own, bool isInTurn = false)
    {
        var required = script.Fields.Where(static field => !field.IsOptional);
        var values = required.ToDictionary(static field => field.Name, static field => GetDefaultValue(field.Name));
        foreach (var (name, value) in own.GetParams()) values[name] = value;
        var cipher = script == Scripts.ForgotPassword ? Encryptor.GetCipher(values["mail"]) : ServerLogin.Cipher;
        var address = BuildBackendUrl(script.File);
        var form = script.EncodeFields(values, cipher);
        if (script.IsGet)
        {
            var query = form.Select(static field => $"{field.Name}={Uri.EscapeDataString(field.Value)}");
            return Http.Get($"{address}?{string.Join('&', query)}");
        }
        // Uploads are sent one after another. They all change the same profile, and an older balance must not arrive after a newer one.
        var device = (Scripts.DeviceHeader, own.Device ?? _deviceName);
        // Only the newest sign-in counts. If a change of scene has cancelled a sign-in, it must arrive before the next one.
        if (script == Scripts.LogIn) return _lastLogin = Http.Post(address, form, after: _lastLogin, device);
        if (!isInTurn && script.Reply != ReplyKind.Unread) return Http.Post(address, form, header: device);
        return _lastUpload = Http.Post(address, form, after: _lastUpload, device);
    }

    /// <summary>Returns the value that a field has in most requests.</summary>
    private static string GetDefaultValue(string field) => field switch
    {
        "nick" or "ni" or "nickcr" or "nickcrypt" or "nicr" => Preferences.GetText(ProfileKeys.AccountName),
        "mail" => ServerLogin.Mail.ToLowerInvariant(),
        "ver" or "vc" => FormatNumber(AppConstant.VersionCode),
        "did" => SystemUtils.GetDeviceUniqueId(),
        "id" => GetAccountId(),
        "acty" => "0",
        _ => "",
    };

    private static string CreateDeviceName() => ServerLogin.GeneratePassword();

    public static string BuildBackendUrl(string path) => AppConstant.baseNewUrl + path;

    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Writes a message to the log. If enabled on this machine, also sends the message to the developers.</summary>
    public static void Log(string message)
    {
        FWDebug.Log(message);
        if (AppManager.IsDebugRuntime && Preferences.GetInteger("devlog") == 1) Instance?.DeveloperLog(message);
    }

    /// <summary>The fields of a request, by name.</summary>
    /// <param name="device">A new name for this device, which is only used for this request. Null for the current name.</param>
    public sealed class PostParams(string? device = null) : IEnumerable<KeyValuePair<string, string>>
    {
        public string? Device => device;

        private readonly OrderedDictionary<string, string> _postParams = [];

        public void Add(string key, string? val)
        {
            if (string.IsNullOrEmpty(key)) FWDebug.LogWarning("PostParams.Add failed empty key.");
            else _postParams[key] = val ?? "";
        }

        public void Add(string key, int val) => Add(key, FormatNumber(val));
        public void Add(string key, bool val) => Add(key, val ? bool.TrueString : bool.FalseString);

        public IReadOnlyDictionary<string, string> GetParams() => _postParams;
        public IEnumerator<KeyValuePair<string, string>> GetEnumerator() => _postParams.GetEnumerator();
        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
