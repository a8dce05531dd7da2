using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Quillmoor.Server.Social;

/// <summary>What players have spoken. A recording belongs to an entry of a feed, and nobody hears it once that is gone.</summary>
sealed class Voices
{
    const int HeaderBytes = 44, MostBytesPerSecond = 96_000, LeastSamplesPerSecond = 8000;
    const double Grace = 1; // seconds

    readonly GameServer _server;
    readonly double _shortest, _longest;

    public Voices(GameServer server)
    {
        _server = server;
        _shortest = double.Parse(server.Catalogue.Setting("VCMIND"), System.Globalization.CultureInfo.InvariantCulture);
        _longest = double.Parse(server.Catalogue.Setting("VCMD"), System.Globalization.CultureInfo.InvariantCulture);
        server.Database.Update("voices", "CREATE TABLE voices (id TEXT PRIMARY KEY, entry INTEGER NOT NULL, file BLOB NOT NULL)");
        server.Api.Add("voicechat/get_voice_info", GetInfo);
    }

    /// <summary>How long a recording is, in seconds; null for a file that isn't one, or is shorter or longer than allowed.</summary>
    public double? LengthOf(ReadOnlySpan<byte> file)
    {
        if (file.Length <= HeaderBytes || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVEfmt "u8) || !file[36..].StartsWith("data"u8))
        {
            return null;
        }

        // whoever hears it goes by the samples: both rates must tell the same length
        int samplesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(file[24..]), bytesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(file[28..]);
        if (BinaryPrimitives.ReadInt16LittleEndian(file[20..]) != 1 || BinaryPrimitives.ReadInt16LittleEndian(file[34..]) != 16
            || samplesPerSecond < LeastSamplesPerSecond || bytesPerSecond > MostBytesPerSecond || bytesPerSecond != 2L * samplesPerSecond * BinaryPrimitives.ReadInt16LittleEndian(file[22..]))
        {
            return null;
        }

        double length = (double)(file.Length - HeaderBytes) / bytesPerSecond;
        return length >= _shortest && length <= _longest + Grace ? length : null;
    }

    /// <summary>A name that nobody can guess: who has it may hear the recording.</summary>
    public static string NewId() => RandomNumberGenerator.GetHexString(32, lowercase: true);

    public void Keep(JsonObject entry, byte[] file)
    {
        _server.Database.Execute("DELETE FROM voices WHERE entry NOT IN (SELECT k FROM feeds)");
        _server.Database.Execute("INSERT INTO voices VALUES (?1, ?2, ?3)", entry["vid"]!.ToString(), long.Parse(entry["k"]!.ToString(), System.Globalization.CultureInfo.InvariantCulture), file);
    }

    public async Task HandleAsync(HttpContext context)
    {
        string id = (string?)context.Request.RouteValues["id"] ?? "";
        if (_server.Run(() => _server.Database.Get<byte[]>("SELECT file FROM voices JOIN feeds ON k = voices.entry WHERE voices.id = ?1", id)) is not { } file)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }

        context.Response.ContentType = "audio/wav";
        context.Response.ContentLength = file.Length;
        await context.Response.Body.WriteAsync(file);
    }

    Reply GetInfo(Call call)
    {
        string id = call.Text("vid");
        List<(string Type, string Id)> feeds = _server.Database.List("SELECT type, feeds.id FROM voices JOIN feeds ON k = voices.entry WHERE voices.id = ?1", row => (row.GetString(0), row.GetString(1)), id);
        return feeds is not [var feed] ? Reply.Error("vddel")
            : !FeedRules.MayRead(_server, call.User, feed.Type, feed.Id) ? Reply.Error("rdne")
            : Reply.Ok().With("voice_info", new JsonObject { ["fmt"] = "wav" }).With("voice_url", $"{call.Server}/voice/{id}");
    }
}
