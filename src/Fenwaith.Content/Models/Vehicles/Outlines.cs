namespace Fenwaith.Content;

/// <summary>The outline around the vehicle that the player aims at.</summary>
public static class Outlines
{
    [Resource("Materials/TankEnemyOutlined")] internal static Material Enemy() => Line(0xFF6A5C, 2.5f);
    [Resource("Materials/TankFriendOutlined")] internal static Material Friend() => Line(0x7FB4FF, 2.5f);

    // Vehicles look larger in the scope, so a thinner outline is enough there, and hides less of them.
    [Resource("Materials/TankEnemyOutlined_Sniper")] internal static Material EnemySniper() => Line(0xFF6A5C, 2.2f);
    [Resource("Materials/TankFriendOutlined_Sniper")] internal static Material FriendSniper() => Line(0x7FB4FF, 2.2f);

    private static Material Line(Color color, float width)
    {
        var material = new Material(MaterialKind.Outline, color);
        material.SetNumber("_Outline", width);
        return material;
    }
}
