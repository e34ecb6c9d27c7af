namespace Fenwaith.Net;

/// <summary>The ranks of clan members, as they are sent.</summary>
public static class ClanRoles
{
    public const int Soldier = 1, General = 2, Commander = 3, Recruiter = 4;
    public const int MaxMembers = 50;

    /// <summary>The most members of a clan that can have this rank.</summary>
    public static int Most(int role) => role switch { Soldier => MaxMembers, General => 1, Commander => 5, Recruiter => 3, _ => 0 };
}
