namespace Fenwaith.Server;

/// <summary>What the server program prints for --help.</summary>
internal static class ServerHelp
{
    public const string Text = """
        Fenwaith server: player accounts, and the rooms where players meet.

          --address ADDRESS   IP address to listen on (default: 0.0.0.0, all IPv4 addresses of this computer; :: for IPv6 as well)
          --port PORT         TCP and UDP port to listen on (default: 5055)
          --folder DIR        folder for accounts and other data (default: server)
                              Emails to players wait in its subfolder "outbox" until your mail program sends them.
          --database TEXT     PostgreSQL database to use: "Host=...;Database=...;Username=..." (the password can be in PGPASSWORD)
          --certificate FILE  certificate for HTTPS, as a PFX or as a PEM with its key (default: the server creates its own)
          --plain             accept plain HTTP from other computers, for use behind a proxy
                              The proxy has to be on the same machine or network, send the client's address in X-Forwarded-For,
                              and forward UDP on the port too.
          --host-key KEY      long random key with which bot hosts sign in (default: no bot hosts)
          --games-account URL, --social-network URL
                              one or two services with which players can sign in: "https://ID:SECRET@accounts.example.org"
                              Any service that supports OpenID Connect will do. Register this server there to get an ID and perhaps
                              a secret. If the service asks for a redirect URI, start the server once: it prints the address.
          --public-name HOST  host name that players connect to, if there is a proxy or the certificate is for a whole domain
          --status SECONDS    how often to print the number of clients and rooms (default: 60)
          --help              show this help

        To add a second computer:
          --database   Use the same database as the first computer. Players then have their accounts on both.
          --host-key   Use the same key, if you have bot hosts. Connect them to the computer that has the rooms.
          Certificate  Each server creates its own, and prints the options for its players. If you have certificates for host names,
                       each computer needs one for its own name.
          Ports        Open --port for players, TCP and UDP, and let this computer connect to the database.
          Rooms        Players only meet others on the same computer. To bring all of them together, choose one for the rooms:
                       INSERT INTO setting (scope, name, value) VALUES ('room server', 'eu', 'HOST:PORT')
                       For another region, such as us, add the same with 'us', and a row ('property', 'regionUS', '1').
                       Each game picks the nearest region.
        """;
}
