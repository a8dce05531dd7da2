using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;

namespace Quillmoor.Server.Social;

/// <summary>What players have spoken. A recording belongs to an entry of a feed, and nobody hears it once that is gone.</summary>
sealed class Voices
{
    const int HeaderBytes = 44, MostBytesPerSecond = 96_000, LeastSamplesPerSecond = 8000;
    const double Grace = 1; // seconds

    readonly GameServer _server;

    public Voices(GameServer server)
    {
        _server = server;
        server.Database.Update("voices", "CREATE TABLE voices (id TEXT PRIMARY KEY, entry INTEGER NOT NULL, file BLOB NOT NULL)");
        server.Api.Add("voicechat/get_voice_info", _GetInfo);
    }

    /// <summary>How long a recording is, in seconds; null for a file that isn't one, or is shorter or longer than allowed.</summary>
    public double? LengthOf(ReadOnlySpan<byte> file)
    {
        if (file.Length <= HeaderBytes
            || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVEfmt "u8) || !file[36..].StartsWith("data"u8))
        {
            return null;
        }

        // whoever hears it goes by the samples: both rates must tell the same length
        var samplesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(file[24..]);
        var bytesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(file[28..]);
        int format = BinaryPrimitives.ReadInt16LittleEndian(file[20..]), channels = BinaryPrimitives.ReadInt16LittleEndian(file[22..]);
        int bits = BinaryPrimitives.ReadInt16LittleEndian(file[34..]);
        if (format != 1 || bits != 16 || samplesPerSecond < LeastSamplesPerSecond
            || bytesPerSecond > MostBytesPerSecond || bytesPerSecond != 2L * samplesPerSecond * channels)
        {
            return null;
        }
        var length = (double)(file.Length - HeaderBytes) / bytesPerSecond;
        return length >= _Seconds("VCMIND") && length <= _Seconds("VCMD") + Grace ? length : null;
    }

    double _Seconds(string setting) => double.Parse(_server.Catalogue.Setting(setting), CultureInfo.InvariantCulture);

    /// <summary>A name that nobody can guess: who has it may hear the recording.</summary>
    public static string NewId() => RandomNumberGenerator.GetHexString(32, lowercase: true);

    public void Keep(JsonObject entry, byte[] file)
    {
        _server.Database.Execute("DELETE FROM voices WHERE entry NOT IN (SELECT k FROM feeds)");
        var number = long.Parse(entry["k"]!.ToString(), CultureInfo.InvariantCulture);
        _server.Database.Execute("INSERT INTO voices VALUES (?1, ?2, ?3)", entry["vid"]!.ToString(), number, file);
    }

    /// <summary>Nobody hears a player any more who is gone.</summary>
    public void Forget(string user) => _server.Database.Execute(
        "DELETE FROM voices WHERE entry IN (SELECT k FROM feeds WHERE feeds.entry ->> 'f' = ?1)", user);

    public async Task HandleAsync(HttpContext context)
    {
        var id = (string?)context.Request.RouteValues["id"] ?? "";
        var file = _server.Run(() => _server.Database.Get<byte[]>(
            "SELECT file FROM voices JOIN feeds ON k = voices.entry WHERE voices.id = ?1", id));
        if (file is null)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        context.Response.ContentType = "audio/wav";
        context.Response.ContentLength = file.Length;
        await context.Response.Body.WriteAsync(file);
    }

    Reply _GetInfo(Call call)
    {
        var id = call.Text("vid");
        List<(string Type, string Id)> feeds = _server.Database.List(
            "SELECT type, feeds.id FROM voices JOIN feeds ON k = voices.entry WHERE voices.id = ?1",
            row => (row.GetString(0), row.GetString(1)), id);
        return feeds is not [var feed] ? Reply.Error("vddel")
            : !FeedRules.MayRead(_server, call.User, feed.Type, feed.Id) ? Reply.Error("rdne")
            : Reply.Ok().With("voice_info", new JsonObject { ["fmt"] = "wav" }).With("voice_url", $"{call.Server}/voice/{id}");
    }
}
