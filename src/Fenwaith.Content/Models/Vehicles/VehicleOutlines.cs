namespace Fenwaith.Content;

/// <summary>The outline around the vehicle that the player aims at.</summary>
public static class VehicleOutlines
{
    [Resource("Materials/TankEnemyOutlined")] internal static Material CreateEnemyOutline() => CreateOutline(0xFF6A5C, 2.5f);
    [Resource("Materials/TankFriendOutlined")] internal static Material CreateFriendOutline() => CreateOutline(0x7FB4FF, 2.5f);

    // Vehicles look larger in the scope, so a thinner outline is enough there, and hides less of them.
    [Resource("Materials/TankEnemyOutlined_Sniper")] internal static Material CreateEnemyScopeOutline() => CreateOutline(0xFF6A5C, 2.2f);
    [Resource("Materials/TankFriendOutlined_Sniper")] internal static Material CreateFriendScopeOutline() => CreateOutline(0x7FB4FF, 2.2f);

    private static Material CreateOutline(Color color, float width)
    {
        var material = new Material(MaterialKind.Outline, color);
        material.SetNumber("_Outline", width);
        return material;
    }
}
