namespace Fenwaith.Game;

/// <summary>Keeps a label over every vehicle that may be seen, and shows there what each hit took.</summary>
public sealed partial class OtmManager : Component, IBattleListener
{
    /// <summary>Units above a vehicle's label point.</summary>
    internal const float LabelAbove = 22;
    private const float SecondsHiddenAfterJump = 1;

    private const string TopLeagueSwitch = "otmtopliga";

    private PlayerCamera? playerCamera;
    private Camera? mainCamera;
    private TankItem[] tankItemArray = [];

    /// <summary>Where something stands that may not be covered, in pixels: the middle and half the size.</summary>
    private readonly List<(Vector2 Middle, Vector2 Half)> _taken = [], _marks = [];

    /// <summary>So many of the first ones the marks of flags make room for. To do so for each small number would make them restless.</summary>
    private int _beforeMarks;
    private float sqrCameraDistanceToCullOtm = 90000;
    private bool IsVeteranLegue, IsOTMEnabled = true, IsMyTankInTeamA;

    public bool Use { get; init; } = true;

    /// <summary>The own vehicle has a label too, for what harms it.</summary>
    public bool MagmaUsed { get; init; } = true;

    /// <summary>
    /// Each with an <see cref="OtmLabel"/>; the last two with a <see cref="HitOTM"/>,
    /// for what the player's hits take and for all else.
    /// </summary>
    public required Template otmEnemyTemplate { get; init; }
    public required Template otmFriendTemplate { get; init; }
    public required Template otmOwnHitTemplate { get; init; }
    public required Template otmHitTemplate { get; init; }

    /// <summary>What a name points to is at most so high, or the name would lie over the score.</summary>
    private static float HighestNamed => Screen.Height - 220;

    private static Node? GetOtmLayer => GameGuiManager.Instance?.OtmLayer;

    public override void Started()
    {
        if (!Use) return;
        playerCamera = GameManager.Instance?.playerCamera;
        mainCamera = SceneNodeUtils.GetMainCamera();
        IsVeteranLegue = GameNetwork.IsVeteranRoom();
        IsOTMEnabled = Preferences.Whole(TopLeagueSwitch, 1) != 0;
    }

    public void SetsqrCameraDistanceToCull(float distance) => sqrCameraDistanceToCullOtm = distance * distance;

    BattleTurn IBattleListener.Turn => BattleTurn.Labels;
    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    /// <summary>
    /// Numbers for each burn of the own fire would hide the own screen, and a shot on the own vehicle has signs of its own.
    /// </summary>
    void IBattleListener.VehicleHarmed(in Harm harm)
    {
        if (harm is { Lost: 0 } or { Kind: HarmKind.Shot or HarmKind.Fire, Vehicle.isMine: true }) return;
        ShowTankHit(harm.Vehicle, harm.Lost, isOwn: harm.Shooter is { isMine: true });
    }

    public void RefreshTankList()
    {
        foreach (var item in tankItemArray) item.Destroy();
        if (GameManager.Instance is not { } battle || GetOtmLayer is not { } layer) return;
        if (battle.GetMyTankController() is { } own) IsMyTankInTeamA = own.isTeamA;
        tankItemArray = [.. battle.GetAllTankControllers().Where(HasLabel).Select(tank => new TankItem(this, tank, layer))];
        foreach (var item in tankItemArray) item.Place(); // whoever has the name loses it while he has no label
    }

    private bool HasLabel(VehicleController tank) => !tank.IsGone && tank.CameraTarget != null && (MagmaUsed || !tank.isMine);

    private void ShowTankHit(VehicleController hitted, int hitPoints, bool isOwn)
    {
        if (isOwn && hitted.CurrentHP <= 0) _namesAgainAt = Clock.Now + SecondsOfLastNumber;
        foreach (var item in tankItemArray)
            if (item.tankController == hitted) item.ShowHit(hitPoints, isOwn);
    }

    /// <summary>Nobody shall see where a vehicle has jumped to.</summary>
    public void HideOTM(VehicleController tank)
    {
        foreach (var item in tankItemArray)
            if (item.tankController == tank) item.HideFor(SecondsHiddenAfterJump);
    }

    public override void LateFrame()
    {
        if (!Use || mainCamera.OrNone() is not { } camera) return;
        ChooseName(camera);
        var isOutdated = false;
        foreach (var item in tankItemArray)
        {
            if (item.IsGone) isOutdated = true;
            else item.Place();
        }
        if (isOutdated) RefreshTankList();
        PlaceHits();
    }

    /// <summary>News and names have their places first, then the player's own hits, then the marks of flags, then all other hits.</summary>
    private void PlaceHits()
    {
        _taken.Clear();
        ChatBoardManager.Instance?.TakePlace(this);
        foreach (var item in tankItemArray) item.TakePlace();
        foreach (var item in tankItemArray) item.PlaceHits(isOwn: true);
        _beforeMarks = _taken.Count;
        _taken.AddRange(_marks);
        _marks.Clear();
        foreach (var item in tankItemArray) item.PlaceHits(isOwn: false);
    }

    internal void Take(Vector3 middle, Vector2 size) => _taken.Add((new(middle.X, middle.Y), size / 2));

    internal bool IsTaken(Vector3 middle, Vector2 size)
    {
        foreach (var other in _taken)
            if (IsCovered(other, middle, size)) return true;
        return false;
    }

    /// <summary>Takes the place for a mark, or the one above the name or the other mark that stands there.</summary>
    internal Vector3 TakeForMark(Vector3 middle, Vector2 size)
    {
        for (var i = 0; i < _beforeMarks; i++) StandAbove(_taken[i]);
        foreach (var mark in _marks) StandAbove(mark);
        _marks.Add((new(middle.X, middle.Y), size / 2));
        return middle;

        void StandAbove((Vector2 Middle, Vector2 Half) other)
        {
            if (IsCovered(other, middle, size)) middle.Y = other.Middle.Y + other.Half.Y + size.Y / 2;
        }
    }

    private static bool IsCovered((Vector2 Middle, Vector2 Half) other, Vector3 middle, Vector2 size) =>
        MathF.Abs(other.Middle.X - middle.X) < other.Half.X + size.X / 2
        && MathF.Abs(other.Middle.Y - middle.Y) < other.Half.Y + size.Y / 2;

    /// <summary>The vehicle in the sight keeps its name in the picture, however near it stands.</summary>
    internal static Vector3 KeepInPicture(Vector3 place) =>
        new(Math.Clamp(place.X, Screen.Width * 0.25f, Screen.Width * 0.75f), MathF.Min(place.Y, HighestNamed), place.Z);

    /// <summary>
    /// The pixel of a vehicle's label point; not outside the battle's picture, which may have black bars beside it, nor too far away.
    /// </summary>
    private bool TryProject(VehicleController tank, Vector3 point, out Vector3 place)
    {
        place = default;
        if (mainCamera.OrNone() is not { } camera) return false;
        place = camera.ToScreen(point);
        if (IsInSight(tank)) place = KeepInPicture(place);
        else if (tank == _named) // the name stays there when the sight slips off, but on the vehicle: it may fly
            place.Y = MathF.Min(place.Y, MathF.Max(HighestNamed, camera.ToScreen(tank.LockPosition).Y));
        if (place is not { X: >= 0, Y: >= 0, Z: >= 0 }) return false;
        if (GetOtmLayer?.Area.Contains(new(place.X, place.Y)) == false) return false;
        return IsInSight(tank) || IsInReach(point);
    }

    /// <summary>His hit points are shown, however far away he is: they need his name.</summary>
    private bool IsInSight(VehicleController tank) => tank == playerCamera?.TankToHealtProgressbar;

    /// <summary>All others who are farther away have no label, also those who are seen: the bots that this machine drives always are.</summary>
    private bool IsInReach(Vector3 point) => Vector3.DistanceSquared(point, Viewer) <= sqrCameraDistanceToCullOtm;

    private Vector3 Viewer => playerCamera?.Target.OrNone()?.Position ?? mainCamera.OrNone()?.Node.Position ?? default;

    /// <summary>Clans, and experienced players where the server wants it, only see the enemies that they aim at.</summary>
    private bool HidesEnemies => TeamPlay.IsBrigadeWar || (IsVeteranLegue && !IsOTMEnabled);

    private bool IsAllowed(VehicleController tank)
    {
        if (tank.isTeamA == IsMyTankInTeamA || !HidesEnemies) return true;
        return tank.IsTankOutlined() && (TeamPlay.IsBrigadeWar || GameManager.Instance?.GetMyTankController() is { IsDestroyed: false });
    }
}
