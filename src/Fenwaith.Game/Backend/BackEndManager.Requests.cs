using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The common code of all requests. It adds the fields that identify the sender, handles the reply, and repeats requests that must not get
/// lost.
/// </summary>
public sealed partial class BackEndManager
{
    private const double RateLimitRetrySeconds = 3;
    private const int MaxAttempts = 5;

    private static HttpRequest? _lastUploadRequest, _lastLoginRequest;
    private static string _deviceName = CreateDeviceName();
    private readonly List<(Endpoint Endpoint, (string, int) Sender)> _pendingRequests = [];

    /// <summary>Public id of this machine's sign-in. Knowing it doesn't give access to the account.</summary>
    public static string GetAccountId() => ServerLogin.Secret?.Name ?? "";

    /// <summary>Identifies the current sign-in. The count distinguishes sign-ins that have the same id.</summary>
    private static (string Id, int SignInCount) Sender => (GetAccountId(), _signInCount);

    /// <summary>Whether this scene has a pending request to this endpoint for the current player.</summary>
    private bool IsRequestPending(Endpoint endpoint) => _pendingRequests.Contains((endpoint, Sender));

    /// <param name="form">Fields that only this request has, or whose values differ from the usual ones.</param>
    /// <param name="onReply">Called with the trimmed reply.</param>
    /// <param name="onFailure">Called if there is no reply.</param>
    /// <param name="retryType">What to send later if this request gets lost.</param>
    /// <param name="onRateLimited">Called if the server's rate limit is exceeded. If null, the request is retried instead.</param>
    private Routine StartRequest(
        Endpoint endpoint, PostParams form, Action<string>? onReply = null, Action? onFailure = null,
        RetryableRequest retryType = RetryableRequest.None, Action? onRateLimited = null) =>
        Begin(Send(endpoint, form, onReply, onFailure, retryType, onRateLimited));

    private IEnumerator<Wait> Send(
        Endpoint endpoint, PostParams form, Action<string>? onReply, Action? onFailure, RetryableRequest retryType, Action? onRateLimited)
    {
        var needsAccount = endpoint.Refusal != Refusal.None;
        // Changes made before the first sign-in need no request, because the first upload of the profile includes them.
        if (!GameServer.HasBackEnd || needsAccount && (ServerLogin.Secret == null || !State.CanSend(UploadKind.SingleChange))) yield break;
        var pendingRequest = (Endpoint: endpoint, Sender);
        _pendingRequests.Add(pendingRequest);
        // The first request starts the server in this process. That has to wait until the first frame has been drawn.
        if (!UserAccount.Instance.IsLogin) yield return Wait.UntilDrawn();
        while (!GameServer.HasAddress) yield return Wait.ForFrames(1);
        if (IsOutdated()) yield break;
        var deviceName = _deviceName;
        var request = Post(endpoint, form);
        yield return Wait.ForOperation(request);
        for (var attempt = 1; request.IsRateLimited && onRateLimited == null && attempt < MaxAttempts; attempt++)
        {
            yield return Wait.ForSeconds(RateLimitRetrySeconds);
            if (IsOutdated()) yield break;
            request = Post(endpoint, form);
            yield return Wait.ForOperation(request);
        }
        if (IsOutdated()) yield break;
        _pendingRequests.Remove(pendingRequest);
        CheckServerTrust(request);
        if (request.IsRateLimited && onRateLimited != null)
        {
            onRateLimited();
            yield break;
        }
        if (request.Error != "")
        {
            FWDebug.LogError($"{endpoint.FileName} error:{request.Error}");
            _unsentData.Add(retryType);
            onFailure?.Invoke();
            yield break;
        }
        if (request.Text == Replies.ProfileOutdated && deviceName == _deviceName) // unless the profiles have been compared since
        {
            _unsentData.MarkProfileUnsent();
            CompareProfileAgain();
        }
        if (request.Text == Replies.WrongSender) RequestRefusalReason();
        onReply?.Invoke(request.Text.Trim());

        // True if the player has signed in again in the meantime. The request may then belong to another account.
        bool IsOutdated() => needsAccount && pendingRequest.Sender != Sender;
    }

    /// <summary>
    /// Warns the player if a previously trusted server can no longer prove its identity. The warning appears only once, because the menu
    /// also shows why the player isn't signed in.
    /// </summary>
    private static void CheckServerTrust(HttpRequest request)
    {
        var hasLostTrust = request.HasUntrustedCertificate && IsServerTrusted;
        IsServerTrusted = !request.HasUntrustedCertificate;
        if (hasLostTrust && MenuManager.Instance != null) WindowManager.ShowWindowSystemMessage()?.SetLabelUnknownServer();
    }

    /// <param name="isSequential">Whether the request is sent after all earlier uploads and before all later ones.</param>
    private static HttpRequest Post(Endpoint endpoint, PostParams parameters, bool isSequential = false)
    {
        var requiredFields = endpoint.Fields.Where(static field => !field.IsOptional);
        var values = requiredFields.ToDictionary(static field => field.Name, static field => GetDefaultValue(field.Name));
        foreach (var (name, value) in parameters.GetParams()) values[name] = value;
        var cipher = endpoint == Endpoints.ForgotPassword ? Encryptor.GetCipher(values["mail"]) : ServerLogin.Cipher;
        var address = BuildBackendUrl(endpoint.FileName);
        var form = endpoint.EncodeFields(values, cipher);
        if (endpoint.IsGetRequest)
        {
            var query = form.Select(static field => $"{field.Name}={Uri.EscapeDataString(field.Value)}");
            return Http.Get($"{address}?{string.Join('&', query)}");
        }
        // Uploads are sent one after another. They all change the same profile, and an older balance must not arrive after a newer one.
        var deviceHeader = (Endpoints.DeviceHeader, parameters.Device ?? _deviceName);
        // Sign-ins must reach the server in order, because only the last one stays valid.
        if (endpoint == Endpoints.LogIn)
            return _lastLoginRequest = Http.Post(address, form, previousRequest: _lastLoginRequest, deviceHeader);
        if (!isSequential && endpoint.Reply != ReplyKind.Ignored) return Http.Post(address, form, header: deviceHeader);
        return _lastUploadRequest = Http.Post(address, form, previousRequest: _lastUploadRequest, deviceHeader);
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
    /// <param name="deviceName">A new name for this device, which is only used for this request. Null for the current name.</param>
    public sealed class PostParams(string? deviceName = null) : IEnumerable<KeyValuePair<string, string>>
    {
        public string? Device => deviceName;

        private readonly OrderedDictionary<string, string> _fieldValues = [];

        public void Add(string key, string? value)
        {
            if (string.IsNullOrEmpty(key)) FWDebug.LogWarning("PostParams.Add failed empty key.");
            else _fieldValues[key] = value ?? "";
        }

        public void Add(string key, int value) => Add(key, FormatNumber(value));
        public void Add(string key, bool value) => Add(key, value ? bool.TrueString : bool.FalseString);

        public IReadOnlyDictionary<string, string> GetParams() => _fieldValues;
        public IEnumerator<KeyValuePair<string, string>> GetEnumerator() => _fieldValues.GetEnumerator();
        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
