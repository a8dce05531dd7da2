/*
 * Unpacks a dealer's file into memory and builds a DealerModel with the mesh of one outfit. Read
 * takes bones, movements and outfits strictly in the order in which they are stored, since hardly
 * anything in the file says where a part begins. Vertices and the values of movements go through
 * _ReadVectors, which rests on _ReadNumbers; mesh indices use _ReadNumbers directly. A read added,
 * left out or moved shifts all that follows.
 */
using System.IO.Compression;
using System.Numerics;

namespace Quillmoor.Dealer;

/// <summary>
/// Reads the file of a dealer: his bones and movements, which he has in every outfit, and then a mesh for each outfit.
/// `tools/models` writes it.
/// </summary>
static class DealerFile
{
    /// <summary>The steps in a metre, or in 1 of a rotation.</summary>
    public const float Fineness = 16384;

    public const float NormalFineness = 127, ByteFineness = 255;

    public static DealerModel Read(Stream file, string outfit)
    {
        // A BrotliStream can't seek, but skipping an outfit needs that, so all is unpacked first.
        using var content = new MemoryStream();
        using (var packed = new BrotliStream(file, CompressionMode.Decompress)) packed.CopyTo(content);
        content.Position = 0;
        using var reader = new BinaryReader(content);
        var bones = _ReadBones(reader);
        // For each entry ToDictionary asks for the key before the value, which is the order in the
        // file: name, then movement. A name that comes twice throws.
        var movements = Enumerable.Range(0, reader.ReadByte()).ToDictionary(_ => reader.ReadString(), _ => _ReadMovement(reader));
        for (var outfits = reader.ReadByte(); outfits > 0; outfits--)
        {
            var (name, length) = (reader.ReadString(), reader.ReadInt32());
            if (name != outfit)
            {
                // The length counts the bytes of the mesh after it, so this lands on the name of
                // the next outfit.
                content.Position += length;
                continue;
            }
            var vertices = _ReadVertices(reader);
            // Indices pass through 16 signed bits as well, so a mesh can number its vertices only
            // up to 32767.
            var indices = _ReadNumbers(reader, reader.ReadInt32());
            return new(bones, movements, vertices, [.. indices.Select(number => (uint)number)]);
        }
        // The task in DealerModels then faults, and its next Fetch loads anew.
        throw new InvalidDataException($"The dealer has no outfit {outfit}.");
    }

    static DealerBone[] _ReadBones(BinaryReader reader)
    {
        var bones = new DealerBone[reader.ReadByte()];
        for (var i = 0; i < bones.Length; i++)
        {
            var (name, carrier) = (reader.ReadString(), reader.ReadSByte());
            var place = new Vector3(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
            // A carrier has to come before the bones it carries, because its Origin is already
            // needed here. A carrier at height 1 and a place 0.2 above it give 1.2; a negative
            // number means no carrier.
            bones[i] = new(name, carrier, place, carrier < 0 ? place : bones[carrier].Origin + place);
        }
        return bones;
    }

    static DealerMovement _ReadMovement(BinaryReader reader)
    {
        var steps = reader.ReadUInt16();
        // Turns, shifts and sizes follow each other, all with the same number of steps. Rounding
        // leaves a rotation slightly off length 1, hence the Normalize.
        return new(
            _ReadTracks(reader, () => _ReadVectors(reader, steps, 4, Fineness, part =>
                Quaternion.Normalize(new(part[0], part[1], part[2], part[3])))),
            _ReadTracks(reader, () => _ReadVectors(reader, steps, 3, Fineness, part => new Vector3(part))),
            _ReadTracks(reader, () => _ReadVectors(reader, steps, 3, Fineness, part => new Vector3(part))));
    }

    static DealerTrack<T>[] _ReadTracks<T>(BinaryReader reader, Func<T[]> readSteps)
    {
        var tracks = new DealerTrack<T>[reader.ReadByte()];
        for (var i = 0; i < tracks.Length; i++) tracks[i] = new(reader.ReadByte(), readSteps());
        return tracks;
    }

    static DealerVertex[] _ReadVertices(BinaryReader reader)
    {
        var count = reader.ReadInt32();
        var places = _ReadVectors(reader, count, 3, Fineness, part => new Vector3(part));
        var normals = _ReadVectors(reader, count, 3, NormalFineness, part => new Vector3(part));
        var colors = _ReadVectors(reader, count, 4, ByteFineness, part => new Vector4(part));
        // Joints are numbers of bones, so a fineness of 1 leaves them whole.
        var joints = _ReadVectors(reader, count, 4, 1, part => new Vector4(part));
        var weights = _ReadVectors(reader, count, 4, ByteFineness, part => new Vector4(part));
        return [.. places.Select((place, i) => new DealerVertex(place, normals[i], colors[i], joints[i], weights[i]))];
    }

    delegate T Make<T>(ReadOnlySpan<float> parts);

    /// <summary>First comes the first part of all vectors, then the second.</summary>
    static T[] _ReadVectors<T>(BinaryReader reader, int count, int parts, float fineness, Make<T> make)
    {
        int[][] columns = [.. Enumerable.Range(0, parts).Select(_ => _ReadNumbers(reader, count))];
        var vectors = new T[count];
        // One buffer serves all vectors, so make has to copy the parts out and can't keep the
        // span.
        Span<float> vector = stackalloc float[parts];
        for (var i = 0; i < count; i++)
        {
            for (var part = 0; part < parts; part++) vector[part] = columns[part][i] / fineness;
            vectors[i] = make(vector);
        }
        return vectors;
    }

    /// <summary>
    /// Each number is kept as its difference from the one before it, with the sign in the last bit, and the low bytes of all
    /// come before the high ones: that packs best.
    /// </summary>
    static int[] _ReadNumbers(BinaryReader reader, int count)
    {
        var (low, high, numbers, number) = (reader.ReadBytes(count), reader.ReadBytes(count), new int[count], (short)0);
        for (var i = 0; i < count; i++)
        {
            var change = low[i] | high[i] << 8;
            // An even change is half of it upwards, an odd one goes down: 4 gives 2, and 3 gives 1
            // ^ -1 = -2. The sum stays a short, so with Fineness a value reaches from -2 to just
            // under 2.
            numbers[i] = number += (short)(change >> 1 ^ -(change & 1));
        }
        return numbers;
    }
}
