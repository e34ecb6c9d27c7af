using System.Diagnostics.CodeAnalysis;
using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>
/// Who is signed in to the server, and what still has to be sent. Kept when the scene changes, unlike <see cref="ServerRequests"/>.
/// </summary>
internal sealed class ServerSession
{
    private HttpRequest? _lastUploadRequest, _lastLoginRequest;
    private int _signInCount;

    public ServerSession() => Reset();

    /// <summary>Public id of this machine's sign-in. Knowing it doesn't give access to the account.</summary>
    public string AccountId => ServerLogin.Secret?.Name ?? "";

    public string AccountName => Preferences.GetText(ProfileKeys.AccountName);

    public LoginState State
    {
        get => UserAccount.Instance.loginState;
        set => UserAccount.Instance.loginState = value;
    }

    /// <summary>Whether the player has an account on this server that they may use on this machine.</summary>
    public bool HasAccount => ServerLogin.Secret != null && State.CanSend(UploadKind.SingleChange);

    /// <summary>Whether the player is signed in. Only then does the server accept their requests.</summary>
    public bool IsSignedIn => UserAccount.Instance.IsLogin;

    /// <summary>Whether the profile has been compared with the server's copy. This has to happen before the profile is uploaded.</summary>
    public bool IsProfileCompared => State.CanSend(UploadKind.WholeProfile);

    /// <summary>Identifies the current sign-in. The count distinguishes sign-ins that have the same id.</summary>
    public (string Id, int SignInCount) Sender => (AccountId, _signInCount);

    /// <summary>The name under which the server remembers this device's changes to the profile.</summary>
    public string DeviceName { get; set; }

    public UnsentData UnsentData { get; private set; }

    /// <summary>Whether the server was able to prove its identity. True until it fails to do so.</summary>
    public bool IsServerTrusted { get; set; }

    /// <summary>Whether the player has accepted the game's offer to link a third-party account since the game was started.</summary>
    public bool HasAcceptedLinkOffer { get; set; }

    /// <summary>Forgets everything, because a new game starts.</summary>
    [MemberNotNull(nameof(DeviceName), nameof(UnsentData))]
    public void Reset()
    {
        UnsentData = new();
        _signInCount = 0;
        _lastUploadRequest = null;
        _lastLoginRequest = null;
        DeviceName = CreateDeviceName();
        IsServerTrusted = true;
        HasAcceptedLinkOffer = false;
    }

    /// <summary>Begins a new sign-in. Replies to earlier requests are ignored from now on.</summary>
    public void Renew()
    {
        _signInCount++;
        UnsentData.Reset();
    }

    /// <summary>Changes the account's name and the displayed name together, because they must always match.</summary>
    public void SetAccountName(string nick)
    {
        AppManager.IsFirstStartEver = false; // so that the next scene signs in with this name if a change of scene interrupts the sign-in
        Preferences.Set(ProfileKeys.AccountName, nick);
        UserSettings.Instance.PlayerName = nick;
    }

    public static string CreateDeviceName() => ServerLogin.GeneratePassword();

    /// <summary>Sends a request, together with the fields that identify the sender.</summary>
    /// <param name="isSequential">Whether the request is sent after all earlier uploads and before all later ones.</param>
    public HttpRequest Post(Endpoint endpoint, PostParams parameters, bool isSequential = false)
    {
        var requiredFields = endpoint.Fields.Where(static field => !field.IsOptional);
        var values = requiredFields.ToDictionary(static field => field.Name, field => GetDefaultValue(field.Name));
        foreach (var (name, value) in parameters.GetParams()) values[name] = value;
        var cipher = endpoint == Endpoints.ForgotPassword ? Encryptor.GetCipher(values["mail"]) : ServerLogin.Cipher;
        var address = BackEndManager.BuildBackendUrl(endpoint.FileName);
        var form = endpoint.EncodeFields(values, cipher);
        if (endpoint.IsGetRequest)
        {
            var query = form.Select(static field => $"{field.Name}={Uri.EscapeDataString(field.Value)}");
            return Http.Get($"{address}?{string.Join('&', query)}");
        }
        // Uploads are sent one after another. They all change the same profile, and an older balance must not arrive after a newer one.
        var deviceHeader = (Endpoints.DeviceHeader, parameters.Device ?? DeviceName);
        // Sign-ins must reach the server in order, because only the last one stays valid.
        if (endpoint == Endpoints.LogIn)
            return _lastLoginRequest = Http.Post(address, form, previousRequest: _lastLoginRequest, deviceHeader);
        if (!isSequential && endpoint.Reply != ReplyKind.Ignored) return Http.Post(address, form, header: deviceHeader);
        return _lastUploadRequest = Http.Post(address, form, previousRequest: _lastUploadRequest, deviceHeader);
    }

    /// <summary>Returns the value that a field has in most requests.</summary>
    public string GetDefaultValue(string field) => field switch
    {
        "nick" or "ni" or "nickcr" or "nickcrypt" or "nicr" => AccountName,
        "mail" => ServerLogin.Mail.ToLowerInvariant(),
        "ver" or "vc" => AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture),
        "did" => SystemUtils.GetDeviceUniqueId(),
        "id" => AccountId,
        "acty" => "0",
        _ => "",
    };
}
