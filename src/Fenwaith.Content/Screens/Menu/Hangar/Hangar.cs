namespace Fenwaith.Content;

/// <summary>The hall behind the menu: the player's vehicle in the light, others in rows behind it, all of them mirrored in the floor.</summary>
public static class Hangar
{
    private static readonly Atmosphere _air = new()
    {
        ToSun = new(-0.62f, 0.8f, -0.7f), Sun = 0xFFE9CC, SunPower = 1.5f, AmbientUp = 0xA4C0F0, AmbientDown = 0x66718F, AmbientPower = 0.56f,
        Horizon = 0x2C3854, Middle = 0x2C3854, Zenith = 0x1A2238, SunGlow = Color.Black, FogReach = 46, Shadow = 0x0C111E, Rim = 1.5f,
    };

    private static readonly Vector3 _eye = new(0, 3.1f, -13.5f), _lookedAt = new(0, 1.1f, 0);

    /// <summary>Vehicles behind the player's own, with their places.</summary>
    private static readonly (Tank Tank, float X, float Z)[] _rows =
    [
        (Tanks.Trident, -8.6f, 10.5f), (Tanks.Gecko, 8.8f, 10.5f), (Tanks.Draco, 16, 16), (Tanks.Seth, -15.5f, 16), (Tanks.Raven, -7.2f, 21), (Tanks.Rapier, 7.4f, 21.5f),
    ];

    public static Node Build()
    {
        Atmosphere.Now = _air;
        var camera = new Node("3DCamera", at: _eye) { new Camera { IsMain = true, FieldOfView = 36 } };
        camera.LocalRotation = Turns.Looking(Vector3.Normalize(_lookedAt - _eye), Vector3.UnitY);
        return new("Hangar")
        {
            camera,
            new Node("Hall") { new Model { Mesh = Hall.Shape, Materials = { new Material(MaterialKind.Solid, Color.White) } } },
            new Node("Floor") { new Model { Mesh = Hall.Floor, Materials = { new Material(MaterialKind.Veil, Color.White.Fade(0.82f)) } } },
            new Node("OwnStand") { new VehicleStand { Tank = static () => TankManager.Instance.GetTank(UserSettings.Instance.SelectedTankId), Turn = 143, IsLit = true } },
            new Node("Rows") { new HangarRows { Rows = _rows } },
        };
    }
}
