namespace Fenwaith.Game;

// Short names for the session, the games account and the newest version
public sealed partial class UserAccount
{
    public LoginState loginState { get => BackEndManager.Session.State; internal set => BackEndManager.Session.State = value; }
    public bool IsLogin => BackEndManager.Session.IsSignedIn;
    public bool IsSetSignInAction => signInSucceededEvent != null;
    public void CallSignInSucceededEvent() => signInSucceededEvent?.Invoke();
    public string ResolveGuestIdHash() => SystemUtils.GetDeviceUniqueId();

    public bool IsSignedInWithGoogle => GamesAccount.IsSignedIn;
    public bool IsSignedInWithGC => false;
    public string SignedByServiceId => IsSignedInWithGoogle ? "gp" : "na";
    public void SignInByGoogle() => GamesAccount.SignIn();
    public bool SignInWithStoredGoogleId() => GamesAccount.SignInWithStoredId();
    public string ResolveGoogleIdHash() => GamesAccount.IdHash;
    public void SignOut() => GamesAccount.SignOut();

    public int lastVersion { get => NewestVersion.Game; set => NewestVersion.Game = value; }
    public int lastNetVersion { get => NewestVersion.Protocol; set => NewestVersion.Protocol = value; }
    public bool IsLastNetVersion => NewestVersion.IsProtocolCurrent;
}
