using System.Diagnostics.CodeAnalysis;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Who is signed in to the server, and what still has to be sent. Kept when the scene changes, unlike <see cref="ServerRequests"/>.
/// </summary>
internal sealed class ServerSession
{
    private int _signInCount;

    public ServerSession() => Reset();

    /// <summary>Public id of this machine's sign-in. Knowing it doesn't give access to the account.</summary>
    public string AccountId => ServerLogin.Secret?.Name ?? "";

    public string AccountName => Preferences.GetText(ProfileKeys.AccountName);

    public LoginState State { get; set; }

    /// <summary>Whether the player still needs an account. False once this machine has credentials for the server.</summary>
    public bool NeedsAccount { get; set; }

    /// <summary>Whether the player has an account on this server that they may use on this machine.</summary>
    public bool HasAccount => ServerLogin.Secret != null && State.CanSend(UploadKind.SingleChange);

    /// <summary>Whether the player is signed in. Only then does the server accept their requests.</summary>
    public bool IsSignedIn => State.CanSend(UploadKind.BattleResults);

    /// <summary>Whether the profile has been compared with the server's copy. This has to happen before the profile is uploaded.</summary>
    public bool IsProfileCompared => State.CanSend(UploadKind.WholeProfile);

    /// <summary>Whether the menu has been ready for use since the game was started. That is when it shows the news.</summary>
    public bool HasReachedMenu { get; set; }

    /// <summary>Identifies the current sign-in. The count distinguishes sign-ins that have the same id.</summary>
    public (string Id, int SignInCount) Sender => (AccountId, _signInCount);

    /// <summary>The name under which the server remembers this device's changes to the profile.</summary>
    public string DeviceName { get; set; }

    public UnsentData UnsentData { get; private set; }
    public RequestSender Requests { get; private set; }

    /// <summary>Whether the server was able to prove its identity. True until it fails to do so.</summary>
    public bool IsServerTrusted { get; set; }

    /// <summary>Whether the player has accepted the game's offer to link a third-party account since the game was started.</summary>
    public bool HasAcceptedLinkOffer { get; set; }

    /// <summary>Forgets everything, because a new game starts.</summary>
    [MemberNotNull(nameof(DeviceName), nameof(UnsentData), nameof(Requests))]
    public void Reset()
    {
        State = LoginState.LogOut;
        NeedsAccount = false;
        HasReachedMenu = false;
        UnsentData = new();
        _signInCount = 0;
        Requests = new(this);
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
        NeedsAccount = false; // so that the next scene signs in with this name if a change of scene interrupts the sign-in
        Preferences.Set(ProfileKeys.AccountName, nick);
        UserSettings.Instance.PlayerName = nick;
    }

    public static string CreateDeviceName() => ServerLogin.GeneratePassword();
}
