using Fenwaith.Game;

namespace Fenwaith.Tests;

// Drives round the map at full speed and looks around, like a player who explores it.
internal sealed partial class ScriptedPlayer
{
    /// <summary>
    /// Distance in metres at which a destination counts as reached. It is too far away to take a flag, which could end the battle.
    /// </summary>
    private const float ThereOnTour = 18;
    private const float SecondsTowardsOne = 45, AtCorner = 7;

    /// <summary>Camera speeds in degrees per second.</summary>
    private const float CalmTurn = 140, QuickTurn = 420, CalmLift = 60;

    private readonly Random _whims = new(1);
    private VehicleController? _visited;
    private Vector3 _sight;
    private double _goesElsewhereAt, _looksElsewhereAt;
    private float _lookAside, _lookUp;
    private bool _looksAtEnemy, _turnsQuickly;

    /// <summary>The ray from the camera through the crosshair, wherever that is on the screen.</summary>
    public static Vector3 Aim
    {
        get
        {
            var pixel = GameManager.Instance!.ResolveGunSightScreenPointForRaycast();
            return Scenes.MainCamera!.RayThrough(new(pixel.X, pixel.Y)).Direction;
        }
    }

    /// <summary>Has to be called in every frame, so that the camera turns smoothly.</summary>
    public void Tour()
    {
        if (GameManager.Instance is not { IsGameStarted: true } battle || battle.GetMyTankController() is not { IsDestroyed: false } own) return;
        var at = own.Node.Position;
        if (_visited is { IsDestroyed: false, IsGone: false }) _sight = _visited.Node.Position;
        if (Clock.Now > _goesElsewhereAt || Vector3.Distance(at, _sight) < ThereOnTour) GoElsewhere(battle);
        DriveTo(own, _sight);
        // The player cuts corners, close past obstacles.
        if (Vector3.Distance(at, _corner) < AtCorner)
            _corner = _ways.Find(at, _sight).FirstOrDefault(corner => Vector3.Distance(at, corner) > AtCorner, _sight);
        LookAbout(own, Nearest(battle, own));
    }

    /// <summary>Chooses an enemy or a flag as the next destination.</summary>
    private void GoElsewhere(GameManager battle)
    {
        _goesElsewhereAt = Clock.Now + SecondsTowardsOne;
        _lookedAtMap = double.MinValue;
        var enemies = battle.GetEnemyLiveTank();
        var portals = CtfManager.Instance?.Portals ?? [];
        var chosen = _whims.Next(4);
        _visited = enemies.Count > 0 && (chosen > 1 || portals.IsEmpty) ? enemies[_whims.Next(enemies.Count)] : null;
        if (_visited == null && !portals.IsEmpty) _sight = portals[chosen % portals.Length].Node.Position;
    }

    private void LookAbout(VehicleController own, VehicleController? enemy)
    {
        if (Clock.Now > _looksElsewhereAt) LookElsewhere();
        var ahead = _looksAtEnemy && enemy != null ? enemy.Node.Position - own.Node.Position : own.Node.Forward;
        var aim = Aim;
        var aside = Heading(ahead) + _lookAside - Heading(aim);
        var up = _lookUp - float.RadiansToDegrees(MathF.Asin(Math.Clamp(aim.Y, -1, 1)));
        var most = (_turnsQuickly ? QuickTurn : CalmTurn) * Clock.Delta;
        var pace = 5 * Clock.Delta;
        var turn = new Vector2(
            Math.Clamp(MathUtils.ClampAngleWithin180(aside) * pace, -most, most),
            Math.Clamp(up * pace, -CalmLift * Clock.Delta, CalmLift * Clock.Delta));
        game.TurnPointer(turn / DegreesPerPixel);
    }

    /// <summary>Chooses where to look: mostly ahead or at an enemy, sometimes quickly round, up or down.</summary>
    private void LookElsewhere()
    {
        _looksElsewhereAt = Clock.Now + 1.5 + 3 * _whims.NextDouble();
        var whim = _whims.Next(20);
        _looksAtEnemy = whim is >= 10 and < 16;
        _turnsQuickly = whim >= 18;
        _lookAside = _turnsQuickly ? _whims.Next(90, 270) : _whims.Next(-12, 13);
        _lookUp = whim switch { 16 => 25, 17 => -35, _ => _whims.Next(-8, 3) };
    }

    private static float Heading(Vector3 way) => float.RadiansToDegrees(MathF.Atan2(way.X, way.Z));
}
