using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

// Older names of members, and functions that only tools still use. New code uses the members behind them.

public enum AppStateEnum { OutOfGame, InGame }

public static class AppManager
{
    // Options that are fixed in each build
    public const bool ForceJoystickInEditor = false, IsTestApp = false, IsBetaTesting = false, IsDebugFps = false;
    public const string BadPingNetVersionSuffix = "bp", FeedBackMailBody = "My idea or bug report is...";
    public static bool IsDebug => true;
    public static bool UseBlaster => true;
    public static bool UseKeyboardAndMouse => !SystemUtils.IsMobilePlatform;

    // State, which other classes own
    public static AppStateEnum AppState
    {
        get => GameScenes.IsInBattle ? AppStateEnum.InGame : AppStateEnum.OutOfGame;
        set => GameScenes.IsInBattle = value == AppStateEnum.InGame;
    }
    public static bool IsInGame => GameScenes.IsInBattle;
    public static EnumEra era { get => UserSettings.Instance.Era; set => UserSettings.Instance.Era = value; }
    public static bool IsAppFreshlyStarted => !GameStart.IsDone;
    public static bool IsFirstStartEver => BackEndManager.Session.NeedsAccount;
    public static bool IsLoginComplete => BackEndManager.Session.HasReachedMenu;
    public static bool FirstConnection => BackEndManager.Session.HasReachedMenu;
    public static bool IsTutorialActive => GameConfig.IsTutorial;
    public static bool IsReadyShowMessageDiscountPlatinumAccount => false;
    public static bool HasToSetupTestData => GameNetwork.IsOfflineGame;
    public static string Language => UserSettings.Instance.Language;
    public static string aiNetworkRegion => BotHostSettings.Current.Region;
    public static int[] testTank => [];
    public static bool IsDebugRays { get => DebugOptions.ShowsRays; set => DebugOptions.ShowsRays = value; }
    public static bool IsDebugNet { get => DebugOptions.ReportsBattleEvents; set => DebugOptions.ReportsBattleEvents = value; }
    public static bool IsDebugRuntime { get => DebugOptions.LogsPrices; set => DebugOptions.LogsPrices = value; }
    public static int BonusCoins => UserSettings.Instance.LastBonusDateHour < AppConstant.NewsDateHour ? AppConstant.bonusCoins : 0;

    // Changes
    public static void ClearBonusCoins()
    {
        UserSettings.Instance.LastBonusDateHour = AppConstant.NewsDateHour;
        AppConstant.bonusCoins = 0;
    }

    public static void PurchaseTestTank() => Array.ForEach(testTank, UserSettings.Instance.OwnedVehicles.MarkAsOwned);
    public static void OnAppStart() => GameStart.Prepare();
    public static void OnInitComplete() => ExternalServices.SocialNetwork.AppActivated();
    public static void ResolveFirstStartEver() => GameStart.PrepareProfile();
    public static void OnLoggedIn() => BackEndManager.Instance?.OnLoggedIn();
    public static void OnAppQuit() => App.Quit();
    public static void LoadMenuScene() => GameScenes.LoadMenu();
    public static void LoadLoadingSceneTutorial() => GameScenes.LoadTutorial();
    public static void LoadMenuAiScene() => GameScenes.LoadBotHostMenu();
    public static void LoadLobbyAiScene() => GameScenes.LoadBotHostLobby();
    public static void LoadLobbyScene() => GameScenes.LoadLobby();
    public static void LoadGameResultsScene() => GameScenes.LoadResults();
    public static void LoadGameScene(string sceneName) => GameScenes.LoadBattle(sceneName);
    public static void PrepareLoadGameSceneAdditiveAsync() => GameScenes.PrepareBattle();
    public static void ForbidUpdates() => GameScenes.Pause();
    public static void PermitUpdates() => GameScenes.Resume();
}

public static partial class AppConstant
{
    public const string CompanyName = "Fenwaith", ProductName = "Fenwaith", GameSceneObjectToRemove = "xScene_WIP";
    public const bool UseNewUpgradeSystem = true, UsesPlatinumBattles = true, BundlesUsesPlatinumBattles = true;
    public const bool UseSemiAutoAim = true, IsAutomaticGunSight = true, LoggedExtendedIosError = false;

    /// <summary>Address of the server's endpoints. Read it as late as possible, because this may start a server in this process.</summary>
    public static string baseNewUrl => GameServer.BackEndUrl + (AppManager.IsTestApp ? Endpoints.TestFolder : Endpoints.Folder);

    public const string VersionNetWW2 = Protocol.ClientVersion, VersionNetModerna = Protocol.ClientVersion, VersionCommCenter = Protocol.ClientVersion;
    public const int VersionAchievements = AchievementProgress.ListVersion;
    public const int AchievementActualCyclusCount = AchievementProgress.OldLevelLength;
    public const int AchievementIncrementSum = AchievementProgress.AddedPerLevel;
    public const bool ShowPlatinumDiscount = false;
    public const string SceneLoadingTutorial = SceneLoading;

    private static AppSettings Settings => AppSettings.Current;
    public static string SceneMainMenu { get => Settings.MainMenuScene; set => Settings.MainMenuScene = value; }
    public static string[] SceneGames { get => Settings.BattleScenes; set => Settings.BattleScenes = value; }
    public static string AppId { get => Settings.AppId; set => Settings.AppId = value; }
    public static string AlternativeUrlApkForGoogleObb { get => Settings.DownloadAddress; set => Settings.DownloadAddress = value; }
    public static bool UserEraSelector { get => Settings.HasEraSelector; set => Settings.HasEraSelector = value; }
    public static EnumEra DefaultEra { get => Settings.DefaultEra; set => Settings.DefaultEra = value; }
    public static int AdsInUpgradeInMinutes { get => Settings.MaxAdUpgradePercent; set => Settings.MaxAdUpgradePercent = value; }
    public static int bonusCoins { get => Settings.BonusCoins; set => Settings.BonusCoins = value; }
    public static string SceneObbLoader { get => Settings.DownloadScene; set => Settings.DownloadScene = value; }
}

/// <summary>Beware: setting a total adds the value to it instead of replacing it.</summary>
public partial class BattleRecord
{
    public int Battles { get => Get(BattleTotal.Battles); set => Add(BattleTotal.Battles, value); }
    public int Wins { get => Get(BattleTotal.Wins); set => Add(BattleTotal.Wins, value); }
    public int Kills { get => Get(BattleTotal.Kills); set => Add(BattleTotal.Kills, value); }
    public int Damage { get => Get(BattleTotal.Damage); set => Add(BattleTotal.Damage, value); }
    public string GetDaoString() => ToStoredText();
    public string ToDaoString() => ToStoredText();
    public void RestoreFromDaoString(string storedText) => Restore(storedText);
}

public partial class TankStats
{
    public TankStats(int tankId) : this(tankId, UserSettings.Instance) { }
    public int tankID => tankId;
}

/// <summary>Battle statistics of one weapon, which only older versions of the game counted.</summary>
public sealed class WeaponStats(int weaponId) : BattleRecord(BattleTotal.Damage, UserSettings.Instance.ReadWeaponStats(weaponId))
{
    public int weaponID => weaponId;
    public void SaveTankStats() => UserSettings.Instance.SaveWeaponStats(weaponID, ToStoredText());
}

public static partial class CollectionUtils
{
    public static void shuffleList<T>(IList<T> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var j = Dice.NextInteger(0, list.Count);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }
}

public static partial class ColorUtils
{
    public static void SetGuiTextureColorAlpha(ViewportImage image, float alpha) => image.Color = image.Color with { A = alpha };
    public static void SetMaterialColorAlpha(Material material, float alpha) => material.Color = material.Color with { A = alpha };
    public static string ColorToHex(Color color) => ColorToMarkup(color) + ToByte(color.A).ToString("X2", CultureInfo.InvariantCulture);

    public static Color HexToColor(string hex)
    {
        return new(ParseComponent(0), ParseComponent(2), ParseComponent(4), ParseComponent(6));

        float ParseComponent(int startIndex) =>
            byte.Parse(hex.AsSpan(startIndex, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }
}

public static partial class ConvertUtils
{
    public static int EnumToInt(Enum enumValue) => Convert.ToInt32(enumValue, CultureInfo.InvariantCulture);

    /// <summary>Packs a number with two decimals into 16 bits. Further decimals are cut off, and the number is limited to ±327.</summary>
    public static short FloatToInt16Dec2(float value) => (short)Math.Clamp(value * 100, short.MinValue, short.MaxValue);
    public static float In16Dec2ToFloat(short packedValue) => packedValue / 100f;
    public static string ToStringDate(DateTime date) => StoredDate.ToDateText(date);
    public static string ToStringTime(DateTime date) => StoredDate.ToTimeText(date);
    public static DateTime StrDateAndTimeToDateTime(string date, string time) => StoredDate.Parse(date, time);
    public static int TimeToDays(decimal ticks) => (int)decimal.Ceiling(ticks / TimeSpan.TicksPerDay);

    public static int TimeToHours(decimal ticks)
    {
        var hours = ticks / TimeSpan.TicksPerHour;
        var roundedHours = decimal.Ceiling(hours);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"HOURS :{hours}  {roundedHours}"));
        return (int)roundedHours;
    }

    public static byte[] StringToBytes(string text) => MemoryMarshal.AsBytes(text.AsSpan()).ToArray();
    public static string Bytes2String(byte[] bytes) => new(MemoryMarshal.Cast<byte, char>(bytes));
    public static List<string> ToList(string[] items) => [.. items];
    public static string EncodeUrlParam(string text) => Uri.EscapeDataString(text);
}

/// <summary>Methods like those of <see cref="ProfileStore"/>, for the unencrypted preferences.</summary>
public static class DaoManager
{
    public static bool IsSet(string key) => Preferences.HasKey(key);
    public static string ReadString(string key, string defaultValue) => Preferences.GetText(key, defaultValue);
    public static void WriteString(string key, string value) => Preferences.Set(key, value);
    public static float ReadFloat(string key, float defaultValue) => Preferences.GetFloat(key, defaultValue);
    public static void WriteFloat(string key, float value) => Preferences.Set(key, value);
    public static int ReadInt(string key, int defaultValue) => Preferences.GetInteger(key, defaultValue);
    public static void WriteInt(string key, int value) => Preferences.Set(key, value);
    public static bool ReadBool(string key, bool defaultValue) => ReadInt(key, defaultValue ? 1 : 0) != 0;
    public static void WriteBool(string key, bool value) => WriteInt(key, value ? 1 : 0);
    public static void DeleteKey(string key) => Preferences.Delete(key);
    public static void DeleteAll() => Preferences.DeleteAll();
}

public class DaoManagerEncrypted : ProfileStore;

/// <summary>Despite the name, it encrypts the file.</summary>
public sealed class DaoManagerPlain : DaoManagerEncrypted;

public partial class ProfileStore
{
    public float timeBeetwenSave => ProfileFile.SecondsBetweenSaves;
    public void LoadPreferenc() => Load();
    public void SavePreferencNow() => Save();
    public void SavePreferencNow(Action onSaved) => Save(onSaved);
    public void SavePreferenc() => _file.ScheduleSave();
    public void ClearTimeToSave() => SkipSaveDelay();
    public void Empty() => Clear();
    public int Length => GetJsonLength();
}

public sealed class EncryptorPlain : Encryptor
{
    public override string Encrypt(string? plainText) => plainText ?? "";
    public override string Decrypt(string encryptedText) => encryptedText;
}

public static class FWDebug
{
    public static bool IsActive => true;
    public static bool IsActiveRuntime => DebugOptions.LogsPrices;
    public static void Log(string message) => Engine.Log.Info(message);
    public static void Log(string message, object? value) => Engine.Log.Info(FormatMessage(message, value));
    public static void LogRuntime(string message) => Engine.Log.Info(message);
    public static void LogWarning(string message) => Engine.Log.Warn(message);
    public static void LogWarning(string message, object? value) => Engine.Log.Warn(FormatMessage(message, value));
    public static void LogError(string message) => Engine.Log.Error(message);

    public static void LogError(string message, object? value)
    {
        LogError(FormatMessage(message, value));
        if (IsActiveRuntime) ChatRoomScreen.Instance?.AddChatMessageToList(FormatMessage(message, value));
    }

    private static string FormatMessage(string message, object? value)
    {
        var text = value switch
        {
            Vector2 vector => string.Create(CultureInfo.InvariantCulture, $"({vector.X:F1}, {vector.Y:F1})"),
            Vector3 vector => string.Create(CultureInfo.InvariantCulture, $"({vector.X:F1}, {vector.Y:F1}, {vector.Z:F1})"),
            _ => Convert.ToString(value, CultureInfo.InvariantCulture),
        };
        return $"{message} '{text}'";
    }
}

public static class GameLayerUtils
{
    public static int GetDefaultLayer() => GameLayers.Default;
    public static int GetTransparentFxLayer() => GameLayers.TransparentFx;
    public static int GetWheelColliderLayer() => GameLayers.WheelCollider;
    public static int GetIgnoreWheelColliderLayer() => GameLayers.IgnoreWheelCollider;
    public static int GetIgnoreRaycastLayer() => GameLayers.IgnoreRaycast;
    public static int GetIgnoreProjectileLayer() => GameLayers.IgnoreProjectile;
    public static int GetTankClashColliderLayer() => GameLayers.VehicleClash;
    public static int GetMyTankColliderLayer() => GameLayers.OwnVehicle;
    public static int GetMyWreckColliderLayer() => GameLayers.Wreck;
    public static int GetTreeColliderLayer() => GameLayers.Tree;
    public static int GetShellRaycastLayerMask() => GameLayers.ShellMask;
    public static int GetAITankRaycastLayerMask() => GameLayers.BotSightMask;
    public static int GetTankRaycastLayerMask() => GameLayers.VehicleMask;
    public static int GetRocketRaycastLayerMask() => GameLayers.RocketMask;
    public static int GetRaycastLayerMaskWithWreck() => GameLayers.GroundMask;
    public static void SetLayerRecursively(Node node, int layer) => GameLayers.Assign(node, layer);
    public static bool IsTerrain(Node node) => GameLayers.IsTerrain(node);
    public static bool IsWater(Node node) => GameLayers.IsWater(node);
    public static bool IsIgnoreProjectileLayer(Node node) => GameLayers.IsIgnoredByShells(node);
}

/// <summary>The sizes of images and text over the battle are designed for a screen height of 480 pixels.</summary>
public static class GuiUtils
{
    private const float ReferenceHeight = 480, ReferenceMiniMapSize = 192, ShadowDepth = 0.1f;

    public static float ScreenScale => Screen.Height < 1 ? 1 : Screen.Height / ReferenceHeight;
    public static float MiniMapSize => ReferenceMiniMapSize * ScreenScale;

    /// <summary>Returns the bounding rectangle of a node on the screen: its lower left corner and its size in pixels.</summary>
    public static (Vector2 Corner, Vector2 Size) GetScreenImageRectangle(Node image)
    {
        var area = image.Area;
        var min = Vector2.Min(Vector2.Min(area.BottomLeft, area.TopLeft), Vector2.Min(area.TopRight, area.BottomRight));
        var max = Vector2.Max(Vector2.Max(area.BottomLeft, area.TopLeft), Vector2.Max(area.TopRight, area.BottomRight));
        return (min, max - min);
    }

    public static Vector3 GetScreenPointOfCenteredGuiTexture(Node image)
    {
        var (corner, size) = GetScreenImageRectangle(image);
        return new(corner + size * 0.5f, image.Position.Z);
    }

    /// <summary>Scales a label with the screen's height. Call this only once, because each call scales the label again.</summary>
    public static void ResizeGuiTextByScreen(ViewportText? text, float multiplier = 1)
    {
        if (text.OrNull() == null) return;
        text!.FontSize = (int)(text.FontSize * ScreenScale * multiplier);
        text.PixelOffset *= ScreenScale;
    }

    /// <summary>Adds a shadow to a label: a black copy behind it, shifted by one pixel to the right and down.</summary>
    public static Node? AddShadow(Node node)
    {
        if (node.Get<ViewportText>() is not { } text) return null;
        var shadow = new Node(node.Name + " shade", scale: node.LocalScale)
        {
            new ViewportText
            {
                Text = text.Text,
                FontSize = text.FontSize,
                PixelOffset = text.PixelOffset + new Vector2(1, -1),
                Color = Color.Black,
            },
        };
        node.Add(shadow);
        shadow.LocalRotation = node.LocalRotation;
        SetShadowPosition(node, shadow);
        return shadow;
    }

    public static void SetShadowPosition(Node owner, Node shadow) =>
        shadow.LocalPosition = new(0, 0, owner.LocalPosition.Z - ShadowDepth);

    public static void SetGuiTextText(Node? node, string newText)
    {
        if (node.OrNull() == null) Log.Warn("SetGuiTextText: node is null");
        else if (node!.Get<ViewportText>() is { } text) text.Text = newText;
        else Log.Warn($"SetGuiTextText: the text component of {node.Name} is null");
    }

    public static Vector3 GetScreenPointOfCenteredGuiTexture(ViewportImage image)
    {
        var position = image.Node.Position;
        var corner = new Vector2(position.X * Screen.Width, position.Y * Screen.Height) + image.PixelOffset;
        return new(corner + image.Size * 0.5f, position.Z);
    }

    public static Vector2 GetGuiTextureSize(ViewportImage image) => image.Size;
    public static void SetGuiTextureSize(ViewportImage image, Vector2 size) => Place(image, default, size);
    public static void SetGuiTextureWidth(ViewportImage image, float newWidth) => image.Size = image.Size with { X = newWidth };
    public static void SetGuiTextureToPosition(ViewportImage image, Vector2 position) => Place(image, position, image.Size);

    private static void Place(ViewportImage image, Vector2 centre, Vector2 size)
    {
        image.Size = size;
        image.PixelOffset = centre - size * 0.5f;
    }

    public static void ScaleGuiTexture(ViewportImage image, Vector2 position, float scaleFactor, float deltaTime) =>
        Place(image, position, image.Size + new Vector2(scaleFactor * deltaTime));

    public static void ScaleGuiTexturePixelInset(ViewportImage image, float scaleFactor)
    {
        image.PixelOffset *= scaleFactor;
        image.Size *= scaleFactor;
    }

    /// <summary>Scales an image with the screen's height. Call this only once, because each call scales the image again.</summary>
    public static void ResizeGuiTextureByScreen(ViewportImage? image)
    {
        if (image.OrNull() != null) Place(image!, default, image!.Size * ScreenScale);
    }

    public static void ShowFadeableGuiTexture(ViewportImage image)
    {
        image.IsEnabled = true;
        ColorUtils.SetGuiTextureColorAlpha(image, 0.5f);
    }

    public static void FadeGuiTextureIfAny(ViewportImage image,
        float activationTime, float timeToStartFading, float fadeSpeed, float deltaTime)
    {
        if (!image.IsEnabled || Clock.Now < activationTime + timeToStartFading) return;
        var opacity = image.Color.A - fadeSpeed * deltaTime;
        if (opacity <= 0) image.IsEnabled = false;
        else ColorUtils.SetGuiTextureColorAlpha(image, opacity);
    }

    public static void SetUiObjToPosition(Camera uiCamera, Node node, Vector2 position) =>
        SetUiPosition(uiCamera, node, new(position.X / Screen.Width, position.Y / Screen.Height, 0));

    /// <param name="viewportPos">X and Y are the position on the screen, from 0 to 1. Z is the distance from the camera in metres.</param>
    public static void SetUiPosition(Camera uiCamera, Node node, Vector3 viewportPos)
    {
        var (origin, direction) = uiCamera.GetRayThrough(new(viewportPos.X * Screen.Width, viewportPos.Y * Screen.Height));
        node.Position = origin + direction * (viewportPos.Z / Vector3.Dot(direction, uiCamera.Node.Forward));
    }
}

public static partial class MathUtils
{
    public static T Max<T>(T a, T b) where T : INumber<T> => T.Max(a, b);
    public static T Min<T>(T a, T b) where T : INumber<T> => T.Min(a, b);
    public static float Abs(float value) => MathF.Abs(value);
    public static float Sqr(float value) => value * value;
    public static float Avg(float[] values) => values.DefaultIfEmpty().Average();
    public static float SquareDistance(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b);
    public static float SquareDistance(float x1, float x2, float y1, float y2) => Sqr(x1 - x2) + Sqr(y1 - y2);
    public static bool isDistanceOverLimit(Vector3 a, Vector3 b, float limit) => SquareDistance(a, b) > limit * limit;
    public static bool isDistanceOverLimit(float a, float b, float limit) => Abs(a - b) > limit;
    public static bool IsOdd(int number) => number % 2 == 1;
    public static bool IsInRange<T>(T value, T min, T max) where T : INumber<T> => min <= value && value <= max;
    public static bool ConvertIntToBool(int value) => value != 0;
    public static int ConvertBoolToInt(bool value) => value ? 1 : 0;
    public static bool RandomBool() => Dice.NextInteger(0, 2) == 1;
    public static int RandomInt() => Dice.NextInteger(1, int.MaxValue);
    public static float RandomRange(float min, float max) => Dice.NextFloat(min, max);
    public static Vector3 RandomVector3(float min, float max) => Dice.NextVector3(min, max);
    public static float ClampAngle(float angle, float min, float max) => Angles.Clamp(angle, min, max);
    public static float ClampAngleWithin180(float angle) => Angles.ToSigned(angle);
    public static float AngleFromTo180(float angle) => Angles.ToSigned(angle);
    public static float AbsClampAngleWithin180(float angle) => Angles.ToAbsolute(angle);

    /// <summary>Angle between two lines, from -90 to 90. Negative if the second one is counter-clockwise.</summary>
    public static float Angle(Vector2 fromVector2, Vector2 toVector2)
    {
        var cross = fromVector2.X * toVector2.Y - fromVector2.Y * toVector2.X;
        var angle = -float.RadiansToDegrees(MathF.Atan2(cross, Vector2.Dot(fromVector2, toVector2)));
        if (Abs(angle) <= 90) return angle;
        Log.Error(string.Create(CultureInfo.InvariantCulture, $"ANGLE = {angle}"));
        return angle > 0 ? 180 - angle : -180 - angle;
    }

    public static float Lerp(float from, float to, float t) => Smoothing.Lerp(from, to, t);
    public static float Lerp(float from, float to, float t, float precision) => Smoothing.Lerp(from, to, t, precision);
}

public static class NetUtils
{
    public static string GetMacAddress()
    {
        LogOnce.Info("MacAddress = ");
        return "";
    }

    public static string GetIMEI() => "";
    public static string GetAdvertisingIdentifier() => "";
    public static string GetVendorIdentifier() => "";

    public static string ShowNetworkInterfaces()
    {
        try
        {
            return NetworkInterface.GetAllNetworkInterfaces()
                .Select(static adapter => adapter.GetPhysicalAddress().ToString())
                .FirstOrDefault(static address => address != "", "");
        }
        catch (NetworkInformationException error)
        {
            Log.Info(error.Message);
            return "";
        }
    }
}

public sealed partial class SceneLoadingManager
{
    /// <summary>Reconnects to the lobby room, instead of continuing without it.</summary>
    public static void OnDisconnected()
    {
        Log.Error("Disconnected");
        ChatManager.ConnectToChatRoom();
    }
}

public static class Serializer
{
    public static byte[]? ConvertObjectToByteArray(object? value) =>
        value == null ? null : JsonSerializer.SerializeToUtf8Bytes(value, value.GetType());

    public static T? ConvertByteArrayToObject<T>(byte[]? bytes) =>
        bytes == null ? default : JsonSerializer.Deserialize<T>(bytes);
}

public static class StaticIdentifiers
{
    // Separators between fields. A separator of several characters only counts as a whole.
    public const string LOGIN_CONTENT_SEPARATOR = Separator.Field, PLATOON_SEPARATOR = Separator.Record, PRIVATE_SEPARATOR = Separator.Pair;
    public const string CLAN_SEPARATOR = Separator.WarTime, CLAN_FINDER_SEPARATOR = Separator.Clan;
    public const string INT_SEPARATOR = Separator.Number, message_id_separate = Separator.Message;
    public const string CLAN_USER_SEPARATOR = "#%*%#", NOTIFICATION_SEPARATOR = "%%*%%", BAN_TIME_SEPARATOR = ";*;";

    // States of a player
    public const string ONLINE = "online", ACTUAL = "actual", OFFLINE = "offline", BUSY = "busy", LEFT = "left";
    public const string PRIVATE_WAITING = "private waiting", PLATOON_WAITING = "platoon waiting";
    public const string I_AM_READY = "Ready", I_AM_NOT_READY = "Not ready";

    // Replies to clan invitations, parts of messages, and the ranks in a clan
    public const string ClanInvAccepted = "INV_ACCEPTED", ClanInvNOTAccepted = "INV_NOT_ACCEPTED";
    public const string CLAN_MESSAGE1 = "Clan ", CLAN_MESSAGE2 = " has sent you the invitation to join";
    public const string USER_MESSAGE1 = "Player ", USER_MESSAGE2 = " wants to join the Clan";
    public const int SoldierID = ClanRoles.Soldier, GeneralID = ClanRoles.General;
    public const int CommanderID = ClanRoles.Commander, RecruiterID = ClanRoles.Recruiter;

    // Language codes of the translation table
    public const string EN_TRANS = TextLanguages.English, RU_TRANS = TextLanguages.Russian;

    // Keys of unencrypted preferences
    public const string message_id_pref_key = "midpk", message_id_is_view_pref_key = "midpkv", ReadNewsAndBonusesKey = "rnab";
    public const int MaxMessages = 50;
    public const float WAITING_FOR_TEAM_FRIEND_DELAY = 1;

    // Codes of notifications from the server
    public const string
        NotificationBackend = NoteCodes.FromServer,
        NotificationBackendForUser = NoteCodes.FromServerToPlayer,
        NotificationPrivate = NoteCodes.Private,
        NotificationPrivateInvite = NoteCodes.PrivateInvitation,
        NotificationPlatoonInvite = NoteCodes.PlatoonInvitation,
        NotificationClanInvitation = NoteCodes.ClanInvitation,
        NotificationNotAcceptClanInvitation = NoteCodes.ClanReply,
        NotificationClanExclusion = NoteCodes.ClanExclusion,
        NotificationLeaveFromClan = NoteCodes.ClanLeft,
        NotificationSendClanRequest = NoteCodes.ClanRequest,
        NotificationDeclareBattle = NoteCodes.WarDeclaration;

    // Word lists of the chat filter, and the separators in them
    public const string VulgarWordListPath = "CHAT/VulgarWordList.txt", VulgarSentenceListPath = "CHAT/VulgarSentenceList.txt";
    public const string VulgarWordSeparator = Separator.Item, VulgarSentenceSeparator = Separator.Message;

    /// <summary>Whether a list, stored as text with separators, contains an item. Spaces around the item are ignored.</summary>
    public static bool StringContains(string? list, string? item, string? separator)
    {
        if (string.IsNullOrEmpty(list) || string.IsNullOrEmpty(item) || string.IsNullOrEmpty(separator)) return false;
        return Records.Split(list, separator).Contains(item.Trim());
    }

    public static List<string> GetWulgarWordList() => ReadWords(VulgarWordListPath, VulgarWordSeparator);
    public static List<string> GetWulgarWordSentences() => ReadWords(VulgarSentenceListPath, VulgarSentenceSeparator);

    private static List<string> ReadWords(string path, string separator) =>
        [.. Records.SplitRecords(Library.Find<string>(path), separator).Distinct()];

    // Battle rewards and upgrade costs
    public const float WeaponPriceCoef = VehiclePrices.WeaponPriceFraction;
    public const float AllUpgradesPriceCoef = UpgradePriceList.LowTierDivisor;
    public const float AllUpgradesPriceCoefFor3Tier = UpgradePriceList.ThirdTierDivisor;
    public const float AllUpgradesPriceCoefFor2And3LigueTier = UpgradePriceList.HighTierDivisor;
    public const float WeaponUpgradePricePercents = UpgradePriceList.CannonPercent;
    public const float MissilesUpgradePricePercents = UpgradePriceList.RocketPercent;
    public const float ArmorUpgradePricePercents = UpgradePriceList.ShieldPercent;
    public const float EngineUpgradePricePercents = UpgradePriceList.EnginePercent;
    public const float RangeUpgradePricePercents = UpgradePriceList.RangePercent;
    public const int MinSecondsForUpgrade = UpgradePrices.MinSeconds, GoldsForMinTime = UpgradePrices.MinGold;
    public const int COEF_FOR_COINS = 200;

    // Values that no calculation uses
    public const int PriceForBattle = 15000, BattleForDay = 10, SecondsToBattle = 300;
    public const int percents_from_drone_to_new_upg_level = 5, Max_Upgrades_in_level = 5, Max_Upgrade_level = 4;
    public const float NewUpgradeLevelMultiplier = 5;
    public static int GoldForExecutioner => MedalRewards.Current.Executioner;
    public static int GoldForDefender => MedalRewards.Current.Defender;
    public static int GoldForAceGunner => MedalRewards.Current.AceGunner;
    public static int GoldForDroneKiller => MedalRewards.Current.DroneKiller;
    public static int RoundPrice(int price) => PriceRounding.RoundPrice(price);
    public static int RoundTime(int seconds) => PriceRounding.RoundSeconds(seconds);
    public static float koefUpgradesPrice(int tier) => ExponentialPrices.GetTierFactor(tier);
    public static float koefNewUpgradesPrice(int tier) => ExponentialPrices.GetTierFactor(tier);
    public static float koefUpgradesGoldPrice(int tier) => ExponentialPrices.GetGoldFactor(tier);
    public static float koefUpgradesTime(int tier) => ExponentialPrices.GetTimeFactor(tier);
}

public static partial class StringUtils
{
    public static string GetLast(string text, int tailLength) => text.Length > tailLength ? text[^tailLength..] : text;
    public static bool IsNotEmpty(string? text) => !string.IsNullOrEmpty(text);
    public static bool IsEmpty(string? text) => string.IsNullOrEmpty(text);
    public static bool AreEqual(string a, string b) => string.Equals(a, b, StringComparison.Ordinal);
    public static int GetMaxLengthWordInString(string text) => text.Split(' ').Max(static word => word.Length);
    public static string RemoveBadChar(string text) => string.Concat(text.Where(static character => character <= 255));

    public static string iReplace(string text, string strToken, string strReplaceWith)
    {
        const RegexOptions options = RegexOptions.IgnoreCase | RegexOptions.CultureInvariant;
        if (string.IsNullOrEmpty(text)) return text;
        try { return Regex.Replace(text, strToken, strReplaceWith, options, TimeSpan.FromSeconds(1)); }
        catch (Exception error) when (error is ArgumentException or RegexMatchTimeoutException)
        {
            Log.Error($"{error.Message} str: {text} tok: {strToken} rep: {strReplaceWith}");
            return text;
        }
    }

    public static string ReplacePlaceHolder(string text, string placeHolder, string value) =>
        text.Replace(placeHolder, value, StringComparison.Ordinal);

    public static string ReplacePlaceHolders(string text, int tier, int coins, int vasks) => text
        .Replace("[tier]", RomanNumerals.Format(tier))
        .Replace("[coins]", coins.ToString(CultureInfo.InvariantCulture))
        .Replace("[vasks]", vasks.ToString(CultureInfo.InvariantCulture));

    public static string ToRoman(int number) => RomanNumerals.Format(number);
    public static string RandomString(int length) => RandomText.CreateName(length);
    public static string RandomPassword(int length) => RandomText.CreatePassword(length);
    public static string ToMoney(int price) => NumberFormatter.FormatPrice(price);

    /// <summary>Formats an upgrade's value for the screen: with one decimal below 100, otherwise without decimals.</summary>
    public static string ToUpgrade(float value) =>
        NumberFormatter.FormatFixed(value, value < 100 ? 1 : 0, CultureInfo.CurrentCulture);

    public static byte[] ToBytes(string text) => Encoding.UTF8.GetBytes(text);
    public static string FromBytes(byte[] bytes) => Encoding.UTF8.GetString(bytes);
    public static List<string> ToListByNewLine(string? text) => [.. ToArrayByNewLine(text)];
    public static string? GetFirstLine(string? text) => text == null ? null : ToArrayByNewLine(text)[0];
}

public static partial class TeamPlay
{
    public static bool BackFromTeamGame { get => HasReturnedFromTeamBattle; set => HasReturnedFromTeamBattle = value; }
    public static bool IsBrigadeWar => War != null;
    public static bool IsBackFromBrigadeWar => War is { HasReachedLobby: true };
    public static int BrigadeWarID => TeamPlayId;
    public static int MapID => War?.MapIndex ?? 0;
    public static string ClanTag => War?.ClanTag ?? "";
    public static string BrigadeRoomName => War?.RoomName ?? "";
    public static Phrase? WarResult => War?.Result;
    public static bool IsOpenTeamPlay => Platoon is { IsOver: false };
    public static bool IsMyPlayerInTeamPlay => Party == BattleParty.Platoon;
    public static bool IsTeamPlayMaster => Platoon is { IsLeader: true };
    public static string TeamFriend => Platoon?.Teammate ?? "";
    public static int TeamMatchMaking => Platoon?.Level ?? -1;
}

public sealed partial class UserAccount
{
    public const string GoogleIdPrefix = LinkedAccount.GoogleIdPrefix;
    public static string IdCryptKey => Deployment.AccountIdKey;

    public string? AccountId
    {
        get
        {
            if (!IsSignedIn) Log.Error("AccountId is null. You must sign in first.");
            return _accountId;
        }
        set => _accountId = value;
    }

    public LoginState loginState { get => BackEndManager.Session.State; internal set => BackEndManager.Session.State = value; }
    public bool IsLogin => BackEndManager.Session.IsSignedIn;
    public bool IsSetSignInAction => signInSucceededEvent != null;
    public void CallSignInSucceededEvent() => signInSucceededEvent?.Invoke();
    public string ResolveGuestIdHash() => SystemUtils.GetDeviceUniqueId();

    // The player's account at the platform's games service, whose ID is stored in the profile
    public event Action? signInFailedEvent;
    public bool IsSignedInWithGoogle { get; private set; }
    public bool IsSignedInWithGC => false;
    public string SignedByServiceId => IsSignedInWithGoogle ? "gp" : "na";
    public void SignOut() => IsSignedInWithGoogle = false;
    public string ResolveGoogleIdHash() => Market.Instance.GetAccountId(ExternalServices.Players.UserId);

    public void SignInByGoogle()
    {
        if (SignInWithStoredGoogleId()) CallSignInSucceededEvent();
        else ExternalServices.Players.SignIn(OnSignedInWithGoogle);
    }

    public bool SignInWithStoredGoogleId()
    {
        if (UserSettings.Instance.SocialAccountId is not { Length: > 0 } storedId) return false;
        AccountId = storedId;
        IsSignedInWithGoogle = true;
        Log.Info("SignedIn with stored SocialAccountId=" + storedId);
        return true;
    }

    private void OnSignedInWithGoogle(SignInResult result)
    {
        IsSignedInWithGoogle = result.IsSignedIn;
        UserSettings.Instance.SocialAccountId = result.IsSignedIn ? ResolveGoogleIdHash() : "";
        if (result.IsSignedIn) CompleteSignIn(UserSettings.Instance.SocialAccountId, "by Google");
        else signInFailedEvent?.Invoke();
    }

    private static NewestVersion Newest => BackEndManager.Session.NewestVersion;
    public int lastVersion { get => Newest.Game; set => Newest.Game = value; }
    public int lastNetVersion { get => Newest.Protocol; set => Newest.Protocol = value; }
    public bool IsLastNetVersion => Newest.IsProtocolCurrent;
}

public sealed partial class UserManager
{
    public int Coins => Wallet.Coins;
    public int Golds => Wallet.Gold;
    public void AddCoins(int coins) => Wallet.AddCoins(coins);
    public void AddGolds(int golds) => Wallet.AddGold(golds);
    public void AddCoinsForTutorial(int coins) => Wallet.AddCoins(coins);
    public bool SubCoins(int coins) => Wallet.TryPayCoins(coins);
    public bool SubGolds(int golds, Action? addPurchase = null) => Wallet.TryPayGold(golds, addPurchase);
    public bool RememberValidOrder(string? orderId) => Orders.TryAdd(orderId);
    public void RememberAppliedVoucher(string voucherCode) => Orders.AddVoucher(voucherCode);
    public const int MaxNickNameLength = TextRules.MaxNickLength;
    public static string MakeNickNameValid(string nick) => OwnNickname.Shorten(nick);
    public string MakeMyNickNameValid(string? nick) => OwnNickname.ShortenOrCreate(nick);
    public int XP { get => profile.Experience; set => profile.Experience = value; }
    public void AddXP(int xp) => XP += xp;
    public bool IsRookie => profile.OwnedVehicles.Count < 3;
}

public sealed class UserName
{
    public string CreateNickName() => NicknameGenerator.Create();
    public string CreateNickAI() => NicknameGenerator.Create();
    public string getRandomShort() => NicknameGenerator.PickShort();
    public string getRandomLong() => NicknameGenerator.PickLong();
    public string getRandomSeparator() => NicknameGenerator.PickSeparator();
    public string getRandomBorders() => NicknameGenerator.Pick(["1", "11", "2", "3", "4", "44", "5", "6", "7", "8", "9", "0", "00"]);
}

/// <summary>The player's level. The profile calls rank points Vasks.</summary>
public sealed class UserRanking
{
    private readonly int _savedPoints = UserSettings.Instance.RankPoints;

    public int NewVasks { get; set; }
    public int Vasks => _savedPoints + NewVasks;
    public int LevelNumber => RankLevel.FromPoints(Vasks).Number;
    public float NormalizedLevelValue => RankLevel.FromPoints(Vasks).Progress;
    public static void AddPoints(int points) => UserManager.Instance.AddRankPoints(points);
    public const int LevelUpBonusCoins = RankLevel.BonusCoins;
    public const int MinLevelUpLimit = RankLevel.FirstLevelPoints, MaxLevelUpLimit = RankLevel.MaxLevelPoints;
    public const int LevelUpIncrement = RankLevel.PointsIncrement;
    public void Save() => UserSettings.Instance.Vasks = Vasks;
    public static int NextLevelUpLimit(int previousLimit) => Math.Clamp(previousLimit + LevelUpIncrement, MinLevelUpLimit, MaxLevelUpLimit);

    /// <summary>For testing, sets the player's rank points to ten below the end of level 2.</summary>
    public static void SetupTestData() => UserSettings.Instance.Vasks = MinLevelUpLimit + NextLevelUpLimit(MinLevelUpLimit) - 10;
}

public sealed partial class UserStats
{
    public int CapturedPoints { get => Get(BattleTotal.CapturedPoints); set => Add(BattleTotal.CapturedPoints, value); }
    public int DecapturedPoints { get => Get(BattleTotal.DefenceHits); set => Add(BattleTotal.DefenceHits, value); }
    public bool HasAtLeastOneBattle => UserManager.Instance is { Wallet.Coins: > 0 } or { XP: > 0 };
}

public sealed partial class UserSettings
{
    public ProfileStore daoManager => Store;
    public int Golds => Gold;
    public int XP { get => Experience; set => Experience = value; }
    public bool IsPlatinum { get => Premium.IsActive; set => Premium.IsActive = value; }
    public string StartPlatinum { get => Premium.StartText; set => Premium.StartText = value; }
    public string EndPlatinum { get => Premium.EndText; set => Premium.EndText = value; }
    public int PlatinumBattles { get => Premium.Battles; set => Premium.Battles = value; }
    public bool CommercialTapped { get => HasOpenedAdvert; set => HasOpenedAdvert = value; }
    public string FriendListForChat { get => Contacts.Friends; set => Contacts.Friends = value; }
    public string BlackListForChat { get => Contacts.BlockedPlayers; set => Contacts.BlockedPlayers = value; }
    public string ClanListListForChat { get => Contacts.ClanMembers; set => Contacts.ClanMembers = value; }
    public JoyTypeEnum JoyType { get => Options.JoyType; set => Options.JoyType = value; }
    public float CameraRotationSpeedMin => PlayerOptions.MinCameraRotationSpeed;
    public float CameraRotationSpeedMax => PlayerOptions.MaxCameraRotationSpeed;
    public float CameraRotationSpeed { get => Options.CameraRotationSpeed; set => Options.CameraRotationSpeed = value; }
    public float CameraDistance { get => Options.CameraDistance; set => Options.CameraDistance = value; }
    public void SaveStartingValue() => GameStart.SaveInitialValues(this);
    public bool IsMusic { get => Options.IsMusicOn; set => Options.IsMusicOn = value; }
    public bool IsLobbySound { get => Options.IsLobbySoundOn; set => Options.IsLobbySoundOn = value; }
    public string FriendForTeamPlay { get => GetString(Keys.FriendForTeamPlay); set => Set(Keys.FriendForTeamPlay, value); }

    // Only for test builds
    public string BetaScene { get => GetString(Keys.BetaScene, "Auto"); set => Set(Keys.BetaScene, value); }
    public int BetaStartPositionsGroup { get => GetInt(Keys.BetaStartPositionsGroup); set => Set(Keys.BetaStartPositionsGroup, value); }

    public int PrestigePoints { get => GetInt(Keys.PrestigePoints); set => Set(Keys.PrestigePoints, value); }
    public bool IsNewEraOpen { get => GetBool(Keys.IsNewEraOpenKey); set => Set(Keys.IsNewEraOpenKey, value); }
    public int Vasks { get => RankPoints; set => RankPoints = value; }
    public string UserStat { get => TotalsText; set => TotalsText = value; }
    public string ValidOrders { get => CreditedOrderIds; set => CreditedOrderIds = value; }
    public int ApplicationStarted { get => StartCount; set => StartCount = value; }
    public int ApplicationAfterBattle { get => BattlesSinceAdvert; set => BattlesSinceAdvert = value; }
    public bool CameraSwitchAxisY { get => Options.IsCameraInverted; set => Options.IsCameraInverted = value; }
    public bool IsAutomaticGunSight { get => Options.IsAimAssistOn; set => Options.IsAimAssistOn = value; }
    public int AutomaticGunSight { get => (int)Options.AimAssist; set => Options.AimAssist = (AimAssistMode)value; }
    public bool IsGameGraphicsLowQuality { get => Options.IsLowQuality; set => Options.IsLowQuality = value; }
    public bool IsVoiceMesagesEnabled { get => Options.IsAnnouncerOn; set => Options.IsAnnouncerOn = value; }
    public string Language { get => Options.VoiceLanguage; set => Options.VoiceLanguage = value; }
    public bool IsSelectVoiceLanguage { get => HasChosenVoice; set => HasChosenVoice = value; }
    public string Translation { get => Options.TextLanguage; set => Options.TextLanguage = value; }
    public int HelpHand { get => HelpPointers; set => HelpPointers = value; }
    public int ActualOrder { get => Achievements.CurrentNumber; set => Achievements.CurrentNumber = value; }
    public int ActualStep { get => Achievements.StepsDone; set => Achievements.StepsDone = value; }
    public int LastUsedID { get => Achievements.LastReachedNumber; set => Achievements.LastReachedNumber = value; }
    public int LastBattlesCount { get => Achievements.Battles; set => Achievements.Battles = value; }
    public int LastWinsCount { get => Achievements.Wins; set => Achievements.Wins = value; }
    public int LastKillsCount { get => Achievements.Kills; set => Achievements.Kills = value; }
    public int LastDamageCount { get => Achievements.Damage; set => Achievements.Damage = value; }
    public int LastFullUpgraded { get => Achievements.Upgrades; set => Achievements.Upgrades = value; }
    public int LastAchievementVersion { get => Achievements.ListVersion; set => Achievements.ListVersion = value; }
    public int LastOrderInLeaderBoard { get => LastRank; set => LastRank = value; }
    public int LastOrderInBrigadeLeaderBoard { get => LastClanRank; set => LastClanRank = value; }
    public bool LastAttributesWrited { get => Achievements.HasBattleTotals; set => Achievements.HasBattleTotals = value; }
    public bool FullUpgradeWrited { get => Achievements.HasUpgrades; set => Achievements.HasUpgrades = value; }
    public string ShortcutClan { get => ClanTag; set => ClanTag = value; }
    public int BrigadeWin { get => GetInt(Keys.ClanWins, min: 0, max: MaxTotal); set => Set(Keys.ClanWins, value); }
    public int BrigadeBattles { get => GetInt(Keys.ClanBattles, min: 0, max: MaxTotal); set => Set(Keys.ClanBattles, value); }
    public void SaveWeaponStats(int weaponId, string storedText) => Set(WeaponKeys.GetBattlesKey(weaponId), storedText);
    public string ReadWeaponStats(int weaponId) => GetString(WeaponKeys.GetBattlesKey(weaponId));
    public int CanShowComm { get => GetInt(Keys.IsAdvertDueKey); set => Set(Keys.IsAdvertDueKey, value); }
    public int FirstShowComm { get => GetInt(Keys.UnusedAdvertKey); set => Set(Keys.UnusedAdvertKey, value); }
    public int LastBonusDateHour { get => GetInt(Keys.LastBonusDateHour); set => Set(Keys.LastBonusDateHour, value); }
    public string IgnoreListForChat { get => GetString(Keys.IgnoreListForChat); set => Set(Keys.IgnoreListForChat, value); }
    public string ReadMessages { get => GetString(Keys.ReadMessages); set => Set(Keys.ReadMessages, value); }
    public string VisibleMessages { get => GetString(Keys.VisibleMessages); set => Set(Keys.VisibleMessages, value); }
    public string ChatUsedBeforeTrolling
    {
        get => Preferences.GetText(Keys.ChatUsedBeforeTrolling);
        set => Preferences.Set(Keys.ChatUsedBeforeTrolling, value);
    }
    public string TapPointersInScene => GetString(Keys.TapPointersInScene, "17;3");

    /// <summary>Always the fire button. Older profiles may contain another method, which no longer exists.</summary>
    public FireTypeEnum FireType { get => FireTypeEnum.Button; set => Set(Keys.FireButton, (int)value); }
    public bool IsFreeNickChange { get => HasUsedFreeNickChange; set => HasUsedFreeNickChange = value; }
    public const string CanUseChat = Keys.CanUseChatKey, SpamCount = Keys.SpamCount, ActualVulgarWordsCount = Keys.ActualVulgarWordsCount;
    public const BlasterKeyEnum
        blasterPlayButtonDefault = BlasterKeyEnum.THUMB1, blasterMenuButtonDefault = BlasterKeyEnum.THUMB2,
        blasterFireButtonDefault = BlasterKeyEnum.FIRE, blasterFirePrimaryButtonDefault = BlasterKeyEnum.D,
        blasterFireRocketButtonDefault = BlasterKeyEnum.B, blasterSniperButtonDefault = BlasterKeyEnum.X,
        blasterShieldButtonDefault = BlasterKeyEnum.E,
        blasterMoveForwardButtonDefault = BlasterKeyEnum.FORWARD, blasterMoveBackwardButtonDefault = BlasterKeyEnum.BACKWARD,
        blasterMoveLeftButtonDefault = BlasterKeyEnum.Y, blasterMoveRightButtonDefault = BlasterKeyEnum.F;
    public const bool isBlasterSetDefault = false;
    public bool IsBlasterSet { get => ControllerButtons.AreSetUp; set => ControllerButtons.AreSetUp = value; }
    public BlasterKeyEnum FireButton { get => ControllerButtons[ControllerAction.Fire]; set => ControllerButtons[ControllerAction.Fire] = value; }
    public BlasterKeyEnum PlayButton { get => ControllerButtons[ControllerAction.Play]; set => ControllerButtons[ControllerAction.Play] = value; }
    public BlasterKeyEnum MenuButton { get => ControllerButtons[ControllerAction.Menu]; set => ControllerButtons[ControllerAction.Menu] = value; }
    public BlasterKeyEnum MoveForwardButton { get => ControllerButtons[ControllerAction.MoveForward]; set => ControllerButtons[ControllerAction.MoveForward] = value; }
    public BlasterKeyEnum MoveBackwardButton { get => ControllerButtons[ControllerAction.MoveBackward]; set => ControllerButtons[ControllerAction.MoveBackward] = value; }
    public BlasterKeyEnum MoveLeftButton { get => ControllerButtons[ControllerAction.MoveLeft]; set => ControllerButtons[ControllerAction.MoveLeft] = value; }
    public BlasterKeyEnum MoveRightButton { get => ControllerButtons[ControllerAction.MoveRight]; set => ControllerButtons[ControllerAction.MoveRight] = value; }
    public BlasterKeyEnum SniperButton { get => ControllerButtons[ControllerAction.Scope]; set => ControllerButtons[ControllerAction.Scope] = value; }
    public BlasterKeyEnum FirePrimaryButton { get => ControllerButtons[ControllerAction.FireCannon]; set => ControllerButtons[ControllerAction.FireCannon] = value; }
    public BlasterKeyEnum FireRocketButton { get => ControllerButtons[ControllerAction.FireRocket]; set => ControllerButtons[ControllerAction.FireRocket] = value; }
    public BlasterKeyEnum ShieldButton { get => ControllerButtons[ControllerAction.Shield]; set => ControllerButtons[ControllerAction.Shield] = value; }
    public bool GetBlasterKey(BlasterKeyEnum key) => ControllerButtons.IsDown(key);
    public const int JoystickXDefault = -650, JoystickYDefault = -300;
    public const int FireXDefault = 570, FireYDefault = -300;
    public const int FireX02Default = 435, FireY02Default = -175;
    public const int FireX03Default = 680, FireY03Default = -50;
    public const int ShieldXDefault = 393, ShieldYDefault = -345;
    public int JoystickX { get => ControlSetting.Joystick.Get(this).X; set => Set(Keys.JoystickX, value); }
    public int JoystickY { get => ControlSetting.Joystick.Get(this).Y; set => Set(Keys.JoystickY, value); }
    public int FireX { get => ControlSetting.Fire.Get(this).X; set => Set(Keys.FireX, value); }
    public int FireY { get => ControlSetting.Fire.Get(this).Y; set => Set(Keys.FireY, value); }
    public int FireX02 { get => ControlSetting.LightFire.Get(this).X; set => Set(Keys.LightFireX, value); }
    public int FireY02 { get => ControlSetting.LightFire.Get(this).Y; set => Set(Keys.LightFireY, value); }
    public int FireX03 { get => ControlSetting.Rocket.Get(this).X; set => Set(Keys.RocketX, value); }
    public int FireY03 { get => ControlSetting.Rocket.Get(this).Y; set => Set(Keys.RocketY, value); }
    public int ShieldX { get => ControlSetting.Shield.Get(this).X; set => Set(Keys.ShieldX, value); }
    public int ShieldY { get => ControlSetting.Shield.Get(this).Y; set => Set(Keys.ShieldY, value); }
    public EnumEra Era { get => Selection.Era; set => Selection.Era = value; }
    public int SelectedTankInNewEraId { get => Selection.ModernVehicleId; set => Selection.ModernVehicleId = value; }

    /// <summary>ID of the vehicle for the next battle. On a bot host, the operator chooses it.</summary>
    public int SelectedTankId
    {
        get => BotHostSettings.Current is { IsActive: true } botHost ? botHost.SelectedTankId : Selection.VehicleId;
        set => Selection.Select(value);
    }

    public int SelectedWeaponId
    {
        get
        {
            if (BotHostSettings.Current.IsActive) return MenuAiManager.SelectedWeaponId;
            return GetInt(Keys.SelectedWeaponId) is var id and not 0 ? id : WeaponManager.AlwaysUnlockedWeaponId;
        }
        set => Set(Keys.SelectedWeaponId, value);
    }

    public const string mustHaveBackendBackupKey = Keys.PlayerName;
    public static ImmutableArray<string> keysForBackendBackup => Keys.BackupKeys;
    public OrderedDictionary<string, string> ToBackEndDictionary() => Backup.Create();
    public bool RestoreFromJson(string json) => Backup.TryRestore(json);
    public bool IsValidJsonDict(IReadOnlyDictionary<string, string> jsonDict) => BackupReader.IsValid(jsonDict);
    public void AddToDict(OrderedDictionary<string, string> entries, string key)
    {
        foreach (var (name, value) in Backup.GetEntries([key])) entries.Add(name, value);
    }

    /// <summary>Profile keys that <see cref="ToDictionary"/> exports. Keys that were added later are missing.</summary>
    public static readonly ImmutableArray<string> allKeys =
    [
        Keys.CreditedOrders, Keys.BattleTotals, Keys.VoiceLanguage, Keys.IsFacebookLikedKey, Keys.HasUsedFreeNickChangeKey, Keys.IsAppRatedKey,
        Keys.CameraDistance, Keys.IsTutorialFinishedKey, Keys.LastBackendMessageId, Keys.LastNewsDateHour, Keys.LastBonusDateHour,
        Keys.RankPoints, Keys.XP, Keys.Coins, Keys.PlayerName, Keys.SocialAccountId, Keys.BetaStartPositionsGroup, Keys.BetaScene,
        Keys.SelectedTankId, Keys.CameraRotationSpeed, Keys.IsCameraInvertedKey, Keys.IsLowQualityKey, Keys.Joystick,
        Keys.FireButton, Keys.IsMusicKey, Keys.SelectedTankInNewEraId, Keys.HelpPointers, Keys.IsNewEraOpenKey, Keys.FriendForTeamPlay,
        Keys.IgnoreListForChat, Keys.IsLobbySoundKey, Keys.HasChosenVoiceKey, Keys.IsAnnouncerOnKey, Keys.IsPremiumKey,
        Keys.PremiumStart, Keys.PremiumEnd, Keys.Friends, Keys.BlockedPlayers, Keys.ClanMemberNicks, Keys.ReadMessages,
        Keys.Achievement, Keys.AchievementSteps, Keys.LastAchievement, Keys.CountedBattles, Keys.CountedWins, Keys.CountedDamage,
        Keys.CountedKills, Keys.HasTotalsKey, Keys.VisibleMessages, Keys.LastRank, Keys.AchievementsVersion,
        Keys.CountedUpgrades, Keys.HasUpgradesKey, Keys.MedalExecutioner, Keys.MedalAceGunner, Keys.MedalTankKiller, Keys.MedalDefender,
        Keys.ClanTag, Keys.PremiumBattles, Keys.IsAimAssistOnKey, Keys.HasOpenedAdvertKey, Keys.TextLanguage,
        Keys.AimAssistKind, Keys.ChatUsedBeforeTrolling,
    ];

    public OrderedDictionary<string, string> ToDictionary() =>
        Backup.GetEntries([.. allKeys, .. Tanks.All.SelectMany(static tank => ProfileBackup.GetVehicleKeys(tank.Id))]);
}

public static class VectorUtils
{
    public static void SetLocalEulerAngleY(Node node, float angle) => node.LocalAngles = node.LocalAngles with { Y = angle };
    public static void SetLocalEulerAngleX(Node node, float angle) => node.LocalAngles = node.LocalAngles with { X = angle };
    public static void RotateLocalEulerAngleX(Node node, float angle) => SetLocalEulerAngleX(node, node.LocalAngles.X + angle);

    public static float DistanceToLine(Vector3 origin, Vector3 direction, Vector3 point) =>
        ProjectToLine(origin, direction, point).Length();

    /// <summary>Returns a vector perpendicular to a line. Its length is the point's distance from the line.</summary>
    public static Vector3 ProjectToLine(Vector3 origin, Vector3 direction, Vector3 point) =>
        Vector3.Cross(direction, point - origin);
}
