# What the lord wears, in four makes from plain to awakened; gems in three cuts, forge materials, souls of heroes.
from lib import *
import lib
lib.PAL.update(brass=('#f0c766','#a5702a'),bone=('#fff3da','#cbb488'),cloth=('#c9b184','#8d7346'),dragon=('#7fd0b0','#2a7a62'),night=('#6a6fa5','#353a66'),ruby=('#f2705f','#a3242a'),emerald=('#86dc82','#22783c'),sapphire=('#7fb4f2','#2450a0'),amber=('#ffd27a','#d0781e'),amethyst=('#cf9cf0','#6a2f9e'))
def N(n): new(n,'')
# make: main colour, trim, gem
MAKES=[('leather','cloth',None),('steel','brass',None),('blue','gold','ruby'),('dragon','gold','amethyst')]
def gem(x,y,r,c): P('M%g %gL%g %gL%g %gL%g %gZ'%(x-r,y,x,y-r*1.2,x+r,y,x,y+r*1.2),c,3); H('M%g %gL%g %g'%(x-r*.4,y-r*.1,x,y-r*.6),2.5,.8)
def glow(m):
    if m==3: # an awakened piece shines
        for x,y,r in((16,20,10),(112,28,8),(108,108,9)): P(star(x,y,r,.28,4),'#fff9dc',2,'gold2')
for m,(a,t,g) in enumerate(MAKES):
    N('helmet_%d'%(m+1))
    if m>1: P('M18 46Q-2 34 6 8Q20 14 34 30ZM110 46Q130 34 122 8Q108 14 94 30Z','bone' if m==2 else 'gold')
    if m==1: P('M64 18Q92 2 112 14Q98 18 94 32Z','red')
    P('M18 106V66Q18 18 64 18Q110 18 110 66V106L84 116V78H44V116Z',a); P('M20 60H108V76H20Z',t,3.5); R(58,18,12,84,5,t,3)
    if m==0: L('M30 46L34 52M98 46L94 52M30 94L34 100M98 94L94 100',INK,3,.7)
    H('M30 52Q32 36 46 30',5,.7); L('M30 88V102M98 88V102',a+'2',3.5)
    if g: gem(64,48,11,g)
    glow(m)
    N('armour_%d'%(m+1))
    P('M32 14L48 22Q64 36 80 22L96 14L120 36L108 58L100 54V108Q64 124 28 108V54L20 58L8 36Z',a); P('M48 22Q64 36 80 22L84 27Q64 47 44 27Z',t,3)
    if m==0: L('M64 42V108M36 56L92 92M92 56L36 92M34 76H94','cloth2',3,.9)
    else: L('M64 36V114M34 54Q48 74 62 58M94 54Q80 74 66 58',a+'2',3.5)
    if m==3:
        for y in(66,80,94): L('M34 %dq7 9 14 0q8 9 16 0q8 9 16 0q7 9 14 0'%y,'dragon2',3)
    P('M30 86Q64 98 98 86V98Q64 110 30 98Z','leather' if m else t,3); R(55,88,18,17,4,t if m else 'brass',3)
    if m>1: P('M8 36L32 14L38 22L20 50ZM120 36L96 14L90 22L108 50Z',t,3)
    if g: gem(64,66,10,g)
    H('M24 34L34 24',5,.7); glow(m)
    N('gloves_%d'%(m+1))
    P('M30 66Q12 54 10 42Q12 32 24 38L40 52V24Q41 14 50 14Q58 14 59 24Q60 10 70 10Q80 10 80 24Q82 14 90 15Q99 17 99 28L98 78H40Z',a); L('M59 24V48M80 24V48',a+'2',3.5)
    if m: L('M42 34H57M61 32H78M82 34H97',t+'1',4)
    P('M36 76H102L112 118H26Z',t if m in(0,1) else a); L('M33 90H106M30 104H109',(t if m in(0,1) else a)+'2',3.5)
    if m>1: P('M36 76H102L104 86H34Z',t,3)
    if g: gem(69,102,10,g)
    H('M48 26V44M68 22V40',4,.5); glow(m)
    N('boots_%d'%(m+1))
    for tr in('translate(0 -7)','translate(-47 2)'):
        P('M62 20H96V74Q118 82 118 104V110H60Z',a,t=tr); P('M58 108H119V117H58Z','dark',4,t=tr); P('M56 14H102V34H56Z',t,4,t=tr)
        if m<2: L('M78 52H92M78 64H92',t+'1',4,t=tr)
        if m>1: P('M62 46Q82 34 102 38Q96 49 82 51L92 54Q84 62 74 60L80 65Q72 70 62 66Z','bone' if m==2 else 'gold',3.5,t=tr)
    glow(m)
    N('sword_%d'%(m+1)); G('rotate(45 64 64)')
    if m==0: P('M52 -2Q78 0 78 30V84H52Z','steel'); L('M58 6V80','steel2',3.5)
    elif m==3: P('M64 -17L80 8L74 22L80 40L74 56L79 84H49L54 56L48 40L54 22L48 8Z','dragon'); L('M64 0V80','#dff7ee',4)
    else: P('M64 -15L%d 6V84H%dV6Z'%(77+m*2,51-m*2),'steel' if m==1 else 'water'); L('M64 2V80','steel2' if m==1 else '#dff3fb',4)
    R(57,94,14,28,3,'leather' if m else 'wood',4); P('M30 82Q64 92 98 82L100 96Q64 104 28 96Z' if m>1 else 'M34 82H94V96H34Z',t if m else 'wood'); C(64,127,9+m,t)
    if g: gem(64,90,9,g)
    X(); glow(m)
    N('ring_%d'%(m+1))
    c=('wood','steel','gold','gold')[m]; RING(64,82,38,24,c); L('M34 72A32 32 0 0 0 34 94','#ffffff',4,.6)
    if m==0: C(64,40,20,'cloth'); C(64,40,9,'leather1',3)
    else:
        q=('water','water','ruby','amethyst')[m]; P('M40 14H88L102 32L64 62L26 32Z',q); P('M40 14L50 32L64 62L78 32L88 14M26 32H102','none',2.5); H('M46 20H60',4,.8)
        if m>1: P('M22 30L30 48L44 52ZM106 30L98 48L84 52Z','gold',3)
    glow(m)
for c in('ruby','emerald','sapphire','amber','amethyst'):
    a,b=lib.PAL[c]
    N('gem_%s_1'%c); P('M30 42L58 22L94 34L106 70L82 104L42 100L20 70Z',c); P('M30 42L62 54L94 34M62 54L56 100M62 54L106 70M20 70L62 54','none',3,INK,.55); P('M30 42L58 22L94 34L62 54Z','#ffffff',0,o=.32); P('M82 104L62 54L106 70Z',b,0,o=.5)
    N('gem_%s_2'%c); P('M42 18H86L112 46V82L86 110H42L16 82V46Z',c); P('M50 38H78L92 52V76L78 90H50L36 76V52Z',a,3); P('M42 18L50 38M86 18L78 38M112 46L92 52M112 82L92 76M86 110L78 90M42 110L50 90M16 82L36 76M16 46L36 52','none',2.6); P('M42 18H86L78 38H50L36 52L16 46Z','#ffffff',0,o=.4); P('M112 82L86 110H42L50 90H78L92 76Z',b,0,o=.45); H('M54 46H70',4,.9)
    N('gem_%s_3'%c); P('M36 26H92L120 56L64 116L8 56Z',c); P('M36 26L46 56H8Z',a,2.6); P('M46 56H82L92 26H36Z','#ffffff',2.6,o=.62); P('M92 26L120 56H82Z',a,2.6); P('M46 56H82L64 116Z',a,2.6); P('M82 56H120L64 116Z',b,2.6,o=.75); P('M36 26H92L120 56L64 116L8 56Z'); H('M52 34H74',4,.95)
    P(star(104,24,17,.24,4),'#fffdf0',2.6,'gold2'); P(star(22,92,11,.24,4),'#fffdf0',2.2,'gold2')
N('leather_strap'); G('rotate(-18 64 64)'); P('M8 52H92Q110 52 110 66Q110 80 92 80H8Q2 66 8 52Z','leather'); L('M16 59H88M16 73H88','tan1',2.5,.8); R(78,42,32,48,8,'brass'); R(87,51,14,30,4,'#5a3820',3); L('M82 66H104','steel1',6); 
for x in(22,38,54): C(x,66,3.6,'ink',0)
X()
N('steel_plate'); P('M20 44L78 18L114 54L56 86Z','steel'); P('M20 44L56 86V104L20 62Z','#7d8a96'); P('M56 86L114 54V72L56 104Z','#a9b5bf'); H('M34 46L76 28',5,.8)
for x,y in((34,48),(78,26),(100,54),(56,76)): C(x,y,4.4,'#5d6873',2.5)
N('dragon_button'); C(64,64,50,'dragon'); C(64,64,36,'none',3.5,'dragon2')
for x,y in((50,50),(78,50),(50,78),(78,78)): C(x,y,6.5,'#1f4a3c',2.5)
L('M50 50L78 78M78 50L50 78','gold1',4); H('M28 50Q34 30 54 24',6,.7)
N('dragon_buckle'); P('M64 8L78 24H104V50L120 64L104 78V104H78L64 120L50 104H24V78L8 64L24 50V24H50Z','dragon'); R(38,38,52,52,8,'#1f4a3c',4); L('M30 64H92','gold1',9); L('M30 64H92','gold2',3); C(30,64,8,'gold',3.5); H('M34 34H48',5,.7)
N('silk_thread'); E(64,24,40,13,'wood'); P('M32 28H96L88 64L96 100H32L40 64Z','crimson'); 
for y in(38,48,58,68,78,88): L('M%g %gQ64 %g %g %g'%(38,y,y+7,90,y),'#f3a9b8',3,.8)
E(64,104,40,13,'wood'); L('M90 82Q116 90 112 116','#f3a9b8',4)
N('whetstone'); G('rotate(-24 64 64)'); R(10,44,108,44,8,'rock'); P('M12 52Q12 46 18 46H110Q116 46 116 52V60H12Z','#ffffff',0,o=.3); L('M30 70L50 62M60 76L84 66','rock1',4); X(); P(star(96,26,15,.26,4),'#fff9dc',2.5,'gold2')
for n,c,d in(('early_bird','amber','M42 70Q40 50 58 46Q62 36 74 40L88 46L76 52Q80 70 64 78Q50 82 36 90Z'),('full_cart','emerald','M36 52H92L84 80H46ZM54 90a7 7 0 1 0 .1 0ZM78 90a7 7 0 1 0 .1 0Z'),('thick_skin','sapphire','M64 40L88 48Q90 78 64 92Q38 78 40 48Z'),('long_breath','amethyst','M34 56Q62 44 72 56Q78 66 66 68M34 70Q80 62 92 74Q96 86 82 86M38 84H64'),('warm_heart','ruby','M64 90Q36 70 38 56Q42 42 54 44Q62 46 64 54Q66 46 74 44Q88 42 90 56Q92 70 64 90Z')):
    N('soul_'+n); P('M64 6C88 28 112 44 112 76Q110 120 64 122Q18 120 16 76C16 58 30 48 36 30Q44 40 46 48Q58 34 64 6Z',c); P('M64 30C80 48 96 58 96 80Q94 108 64 109Q34 108 32 80C33 66 44 58 64 30Z','#ffffff',0,o=.5)
    if 'breath' in n: L(d,'ink',11); L(d,lib.PAL[c][1],5.5)
    else: P(d,lib.PAL[c][1],3.5)
lib.OUT[:]=[o for o in lib.OUT if not o[1]]
lib.saveNamed('equipment')
